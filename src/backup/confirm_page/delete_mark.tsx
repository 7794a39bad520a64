/*
 * Draws a button with a close icon and hands the whole click event to onTap, because the confirm
 * page needs its time and position to recognise double taps.
 */
import type { MouseEvent } from 'react';
import { AssetIcon } from '../../ui/icons/asset_icon';
import styles from './delete_mark.module.css';

const closeIcon = { asset: 'assets/close.png', package: 'scan_detect' };

/** In the corner of a photo that may be dropped. */
export function DeleteMark({ onTap }: { onTap: (tap: MouseEvent) => void }) {
  return (
    <button type="button" className={styles.button} aria-label="删除" onClick={onTap}>
      <span className={styles.mark}>
        <AssetIcon item={closeIcon} width={16} height={16} color="var(--white)" />
      </span>
    </button>
  );
}
