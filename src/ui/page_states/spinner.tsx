import styles from './spinner.module.css';

interface SpinnerProps {
  /** Width and height. */
  size: number;
  strokeWidth: number;
  /** An opaque colour of CSS. */
  color: string;
}

/** Turns as long as something takes, like the phone's own one. */
export function Spinner({ size, strokeWidth, color }: SpinnerProps) {
  return (
    <span
      className={styles.spinner}
      style={{ width: size, height: size, color }}
      role="progressbar"
      aria-label="加载中"
    >
      <span className={styles.arc} style={{ borderWidth: strokeWidth }} />
    </span>
  );
}
