import { useToggleTap } from '../../toolkit/use_toggle_tap';
import styles from './foot_icon_button_style2.module.css';
import { SelectableButton } from './selectable_button';
import { ThumbUpWidget } from './thumb_up_widget';

/** One button below a card. */
export interface FootIconInfo {
  iconPath: string;
  /** Makes it the button that likes the item. */
  selectedIconPath?: string;
  package: string;
  selected: boolean;
  rightText: string;
  callback?: () => void;
}

export function FootIconButtonStyle2({ info }: { info: FootIconInfo }) {
  const { selectedIconPath, selected, rightText, callback } = info;
  const tap = useToggleTap(selected, callback);
  return (
    <button
      type="button"
      className={styles.button}
      aria-pressed={selectedIconPath ? selected : undefined}
      onClick={tap}
    >
      {selectedIconPath ? (
        <ThumbUpWidget selected={selected} />
      ) : (
        !selected && <SelectableButton {...info} />
      )}
      <span className={selected ? styles.selected : styles.text}>{rightText}</span>
    </button>
  );
}
