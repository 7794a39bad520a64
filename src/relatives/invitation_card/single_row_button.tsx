/*
 * Draws a plain button around its children, with yellow and a dark text colour as defaults.
 */
import type { ReactNode } from 'react';
import styles from './single_row_button.module.css';

interface SingleRowButtonProps {
  onTap: () => void;
  /**
   * It is set as the CSS background, so a gradient works as well as a colour.
   */
  color?: string;
  textColor?: string;
  children: ReactNode;
}

/** The button that leads on, as wide as its place. */
export function SingleRowButton({
  onTap,
  color = '#ffec55',
  textColor = 'var(--emphasis80)',
  children,
}: SingleRowButtonProps) {
  return (
    <button
      type="button"
      className={styles.button}
      style={{ background: color, color: textColor }}
      onClick={onTap}
    >
      {children}
    </button>
  );
}
