import { useReducer } from 'react';
import type { FamilyItem } from '../../family/family_item';
import { DayName } from '../../moments/days/day_name';
import { DateUtil } from '../../shell/utils/date_util';
import { showDatePicker } from '../../ui/date_picker/show_date_picker';
import { AssetIcon } from '../../ui/icons/asset_icon';
import { type EditedMoment, getContent, getTime, isNew, setContent } from '../edited_moment';
import { SortMediaGrid } from '../grids/sort_media_grid';
import { DiaryField } from './diary_field';
import styles from './moment_edit_item.module.css';

const deleteIcon = { asset: 'assets/delete.svg', package: 'moment_edit' };
const timeIcon = { asset: 'assets/time.svg', package: 'moment_edit' };
const arrowIcon = { asset: 'assets/arrow.svg', package: 'moment_edit' };

interface MomentEditItemProps {
  moment: EditedMoment;
  familyItem: FamilyItem;
  /** Shown while a media is dragged. */
  onToggleDeleteArea: (isShown: boolean) => void;
  /** The user is about to choose another day. */
  onChooseTime?: () => void;
  onChangeTime: (time: number) => void;
  /** Asks the user whether to delete the moment. */
  onDelete: () => void;
}

/** One moment under edit, which changes in place: its day, its diary and its medias. */
export function MomentEditItem(props: MomentEditItemProps) {
  const { moment, familyItem, onToggleDeleteArea, onChooseTime, onChangeTime, onDelete } = props;
  const [, update] = useReducer((count: number) => count + 1, 0);
  const time = getTime(moment);

  const chooseTime = async () => {
    onChooseTime?.();
    const day = await showDatePicker(new Date(time));
    if (!day) return;
    onChangeTime(toDay(time, day));
    update();
  };

  return (
    <article className={styles.moment} data-new={isNew(moment) || undefined}>
      <header className={styles.title}>
        <h2 className={styles.day}>
          <DayName time={time} />
        </h2>
        <button type="button" className={styles.delete} aria-label="删除记录" onClick={onDelete}>
          <AssetIcon item={deleteIcon} width={20} height={20} color="var(--emphasis40)" />
        </button>
      </header>
      <DiaryField text={getContent(moment)} onChange={(text) => setContent(moment, text)} />
      <SortMediaGrid
        moment={moment}
        familyItem={familyItem}
        onToggleDeleteArea={onToggleDeleteArea}
        onDeleteMoment={onDelete}
      />
      <button type="button" className={styles.time} onClick={chooseTime}>
        <AssetIcon item={timeIcon} width={20} height={20} color="var(--emphasis40)" />
        <span className={styles.label}>更改时间</span>
        <time className={styles.date}>
          {DateUtil.getDateStrByMs(time, { format: 'YEAR_MONTH_DAY' })}
        </time>
        <AssetIcon item={arrowIcon} width={16} height={16} color="var(--emphasis40)" />
      </button>
    </article>
  );
}

/** The same time of another day, but never in the future. */
function toDay(time: number, day: Date) {
  const date = new Date(time);
  date.setFullYear(day.getFullYear(), day.getMonth(), day.getDate());
  return Math.min(date.getTime(), Date.now());
}
