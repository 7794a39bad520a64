import type { ReactNode } from 'react';
import styles from './dialog_panel.module.css';

interface DialogPanelProps {
  /** What the dialog is about, for those who can't see it. */
  label: string;
  className?: string;
  children: ReactNode;
}

/** What a dialog stands on: white, in the middle of the screen. */
export function DialogPanel({ label, className = '', children }: DialogPanelProps) {
  return (
    <section
      role="dialog"
      aria-modal="true"
      aria-label={label}
      className={`${styles.panel} ${className}`}
    >
      {children}
    </section>
  );
}
