import { Spinner } from './spinner';
import styles from './vog_loading.module.css';

interface VogLoadingProps {
  size?: number;
  strokeWidth?: number;
}

/** Shows in the middle of a place that its content is being loaded. */
export function VogLoadingWidget({ size = 24, strokeWidth = 4 }: VogLoadingProps) {
  return (
    <span className={styles.place}>
      <Spinner size={size} strokeWidth={strokeWidth} color="var(--secondary)" />
    </span>
  );
}

/** Stands in a button for its text while the button works. */
export function VogLoadingButton({ size = 16, strokeWidth = 4 }: VogLoadingProps) {
  return (
    <span className={styles.place}>
      <Spinner size={size} strokeWidth={strokeWidth} color="var(--emphasis80)" />
    </span>
  );
}
