import { useEffect, useEffectEvent, useReducer, useRef, useState } from 'react';
import { openFilePicker } from '../../backup/picker/open_file_picker';
import type { FamilyItem } from '../../family/family_item';
import { AssetIcon } from '../../ui/icons/asset_icon';
import { PermissionHelper } from '../../ui/permission_helper/permission_helper';
import {
  deleteMedia,
  type EditedMoment,
  getChosenMedias,
  getMedias,
  isNew,
  replaceMedias,
} from '../edited_moment';
import { FeedEditPageStat, MomentEditPageStat } from '../pages/edit_page_stats';
import { EditMediaTile } from './edit_media_tile';
import { openEditViewer } from './open_edit_viewer';
import styles from './sort_media_grid.module.css';
import { SortableGridView } from './sortable_grid_view';

interface SortMediaGridProps {
  /** The page brings another one only while nothing is dragged and no other page lies above it. */
  moment: EditedMoment;
  familyItem: FamilyItem;
  /** A drag begins or ends: the page shows its `DeleteArea` meanwhile, and changes no medias. */
  onToggleDeleteArea: (isShown: boolean) => void;
  /** The moment would be left without medias. Asks the user whether to delete it. */
  onDeleteMoment: () => void;
}

/** A new moment shows so many tiles at first, and so many more with each tap on the last one. */
const limitStep = 9;

/** The second tap of a double tap comes within so many milliseconds. */
const doubleTapTime = 400;

const addIcon = { asset: 'assets/add_more.png', package: 'moment_edit' };

/**
 * The photos and videos of a moment under edit. The user sorts them, adds some and takes some out, all
 * of which changes the moment itself.
 */
export function SortMediaGrid({
  moment,
  familyItem,
  onToggleDeleteArea,
  onDeleteMoment,
}: SortMediaGridProps) {
  const [, update] = useReducer((count: number) => count + 1, 0);
  const [limit, setLimit] = useState(isNew(moment) ? limitStep : Number.POSITIVE_INFINITY);
  /** Until the user has allowed photos, the page may bring another moment, or close. */
  const [allowedPicks, allowPick] = useReducer((count: number) => count + 1, 0);
  const deletionTime = useRef(Number.NEGATIVE_INFINITY);
  const medias = getMedias(moment);
  const count = medias.length;
  // Once all have been there, none is hidden again.
  if (count <= limit && Number.isFinite(limit)) setLimit(Number.POSITIVE_INFINITY);

  /** Another media has come to where the last deleted one was. */
  const isSecondTap = () => performance.now() - deletionTime.current < doubleTapTime;

  const reportDeletion = () =>
    (isNew(moment) ? MomentEditPageStat : FeedEditPageStat).statDeleteMediaItemClick(familyItem);

  /** Gives whether the media is gone. */
  const remove = (index: number) => {
    const isLast = getMedias(moment).length === 1;
    if (isLast) {
      onDeleteMoment();
    } else {
      deleteMedia(moment, index);
      update();
      deletionTime.current = performance.now();
    }
    reportDeletion();
    return !isLast;
  };

  const addMore = () => {
    if (isNew(moment)) MomentEditPageStat.statAddMoreBttonClick(familyItem);
    PermissionHelper.requestImagePermissionWithDialog((isGranted) => {
      if (isGranted) allowPick();
    });
  };

  const pick = useEffectEvent(async () => {
    const chosen = getChosenMedias(moment);
    const otherCount = getMedias(moment).length - chosen.length;
    const picked = await openFilePicker(familyItem, chosen);
    if (!picked) return;
    if (picked.length + otherCount === 0) {
      onDeleteMoment();
      return;
    }
    replaceMedias(moment, picked);
    update();
  });
  useEffect(() => {
    if (allowedPicks > 0) void pick();
  }, [allowedPicks]);

  const showMedia = (clickIndex: number) =>
    openEditViewer({ moment, familyItem, clickIndex, isSecondTap, onDelete: remove });

  const addTile = (
    <button type="button" className={styles.add} aria-label="添加照片或视频" onClick={addMore}>
      <AssetIcon item={addIcon} width={40} height={40} />
    </button>
  );
  const remainTile = (
    <EditMediaTile
      moment={moment}
      index={limit - 1}
      remainCount={count - limit}
      onTap={() => setLimit(limit + limitStep)}
    />
  );
  const hasMore = count > limit;
  // A published moment without medias gets none.
  const lastTile = (isNew(moment) || count > 0) && (hasMore ? remainTile : addTile);

  return (
    <div onClickCapture={(event) => isSecondTap() && event.stopPropagation()}>
      <SortableGridView
        dataList={medias}
        shownCount={hasMore ? limit - 1 : count}
        itemBuilder={(_, index) => (
          <EditMediaTile
            moment={moment}
            index={index}
            onTap={() => showMedia(index)}
            onDelete={() => remove(index)}
          />
        )}
        lastTile={lastTile}
        onDragStart={() => onToggleDeleteArea(true)}
        onDragCancel={() => onToggleDeleteArea(false)}
        onDragCompleted={(deletedIndex) => {
          onToggleDeleteArea(false);
          if (deletedIndex === undefined) reportDeletion();
          else remove(deletedIndex);
        }}
      />
    </div>
  );
}
