import { memo, useRef } from 'react';
import type { MomentItem } from '../../moments/media/moment_item';
import { useRoute } from '../../toolkit/navigator/use_route';
import { useChanges } from '../../toolkit/use_changes';
import { ask } from './ask';
import { MomentEditPageStat } from './edit_page_stats';
import type { MomentEdit } from './moment_edit';
import { MomentEditItem } from './moment_edit_item';
import { useGrowingCount } from './use_growing_count';

interface MomentListProps {
  edit: MomentEdit;
  onToggleDeleteArea: (isShown: boolean) => void;
}

/** All moments that are about to be published. There can be hundreds, so the page around renders alone. */
export const MomentList = memo(function MomentList({ edit, onToggleDeleteArea }: MomentListProps) {
  const { familyItem } = edit;
  const route = useRoute();
  const moments = useChanges(edit, () => edit.moments);
  const end = useRef<HTMLDivElement>(null);
  const count = useGrowingCount(end, moments.length);

  const askToDelete = (moment: MomentItem) => {
    MomentEditPageStat.statDeleteMenuItemClick(familyItem);
    ask(route, '确定删除此记录？', () => edit.deleteMoment(moment));
  };

  return (
    <>
      {moments.slice(0, count).map((moment) => (
        <MomentEditItem
          key={moment.momentId}
          moment={moment}
          familyItem={familyItem}
          onToggleDeleteArea={onToggleDeleteArea}
          onChooseTime={() => MomentEditPageStat.statChangeTimeMenuItemClick(familyItem)}
          onChangeTime={(time) => edit.changeMomentTime(moment, time)}
          onDelete={() => askToDelete(moment)}
        />
      ))}
      <div ref={end} />
    </>
  );
});
