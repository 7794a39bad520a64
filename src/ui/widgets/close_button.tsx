import { AssetIcon } from '../icons/asset_icon';
import styles from './close_button.module.css';

const closeIcon = { asset: 'assets/close.png', package: 'scan_detect' };

interface CloseButtonProps {
  onTap: (() => void) | undefined;
  color?: string;
  /** The room around the icon, which takes taps, too. */
  padding?: number | string;
}

/** The way out, in the upper right corner of a dialog or card. */
export function CloseButton({ onTap, color = 'var(--black50)', padding = 16 }: CloseButtonProps) {
  return (
    <button
      type="button"
      className={styles.button}
      style={{ padding }}
      aria-label="关闭"
      onClick={onTap}
    >
      <AssetIcon item={closeIcon} width={20} height={20} color={color} />
    </button>
  );
}
