import type { ReactNode } from 'react';
import styles from './pill_button.module.css';

interface PillButtonProps {
  /** The one that leads on stands out. */
  isPrimary?: boolean;
  /** Sets size and font. */
  className?: string;
  onClick?: () => void;
  children: ReactNode;
}

/** The button of the dialogs. */
export function PillButton({ isPrimary, className = '', onClick, children }: PillButtonProps) {
  return (
    <button
      type="button"
      className={`${styles.pill} ${className}`}
      data-primary={isPrimary || undefined}
      onClick={onClick}
    >
      {children}
    </button>
  );
}
