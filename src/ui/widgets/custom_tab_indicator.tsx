import styles from './custom_tab_indicator.module.css';

interface CustomTabIndicatorProps {
  color: string;
  /** How thick the line is. */
  width: number;
  /** Its distance from the top of the tab, less its own thickness. */
  top: number;
}

/** A short line in the middle of the tab that it is laid over. */
export function CustomTabIndicator({ color, width, top }: CustomTabIndicatorProps) {
  return (
    <span className={styles.line} style={{ top: top + width, height: width, background: color }} />
  );
}
