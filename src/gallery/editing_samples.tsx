/*
 * Opens a page on which drawn photos can be put in a new order. The button's handler first builds
 * two moments from generated pictures and then pushes the page with them, so the grids get their
 * medias complete. The grids report dragging into one state of the page, which decides whether the
 * delete area is there.
 */
import { useState } from 'react';
import { DeleteArea } from '../editing/grids/delete_area';
import { SortMediaGrid } from '../editing/grids/sort_media_grid';
import { FamilyItem } from '../family/family_item';
import { MomentItem } from '../moments/media/moment_item';
import { appNavigator } from '../toolkit/navigator/app_navigator';
import { getNativePage } from '../toolkit/navigator/transitions';
import { Toast } from '../ui/toast/toast';
import { drawPhoto } from './draw_photo';
import { Actions, Samples } from './sample';
import { SamplePage } from './sample_page';

const family = FamilyItem.of({ familyId: 'sample', groupType: 'parent' });

/** The medias of moments that are being edited. */
export function EditingSamples() {
  const open = async () => {
    // Waits for both moments before the push, one of 18 photos and one of 200. map also hands over
    // the index, which drawMoment ignores.
    const moments = await Promise.all([18, 200].map(drawMoment));
    appNavigator.push({
      transition: getNativePage(),
      view: () => <SortSamplePage moments={moments} />,
    });
  };
  return (
    <Samples title="编辑">
      <Actions actions={{ 照片排序: open }} />
    </Samples>
  );
}

/** Moments whose photos can be sorted, each for itself. */
function SortSamplePage({ moments }: { moments: readonly MomentItem[] }) {
  // Either grid sets it, so one delete area serves both sections.
  const [isDragging, setDragging] = useState(false);
  return (
    <SamplePage title="照片排序" name="samplesort">
      {moments.map((moment) => (
        <section key={moment.momentId} style={{ padding: 16 }}>
          <SortMediaGrid
            moment={moment}
            familyItem={family}
            onToggleDeleteArea={setDragging}
            onDeleteMoment={() => Toast.show('确定删除此记录？')}
          />
        </section>
      ))}
      {isDragging && <DeleteArea />}
    </SamplePage>
  );
}

async function drawMoment(count: number) {
  const moment = MomentItem.buildMoment(Date.now());
  // Promise.all keeps the order of the indexes, so the photos start out as 1, 2, 3, whichever is
  // drawn first.
  moment.medias = await Promise.all(Array.from({ length: count }, (_, index) => drawNumber(index)));
  return moment;
}

/** Has its number on it. */
function drawNumber(index: number) {
  const size = 400;
  return drawPhoto({
    name: `sort_sample_${index}`,
    width: size,
    height: size,
    draw(context) {
      context.fillStyle = `hsl(${index * 47} 60% 60%)`;
      context.fillRect(0, 0, size, size);
      context.fillStyle = 'white';
      context.font = '160px sans-serif';
      context.textAlign = 'center';
      // y is the baseline of the text, not its middle: 250 lies below the centre at 200 so that
      // the digits look centred.
      context.fillText(String(index + 1), size / 2, 250);
    },
  });
}
