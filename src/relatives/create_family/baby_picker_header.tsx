import type { ReactNode } from 'react';
import styles from './baby_picker_header.module.css';

interface BabyPickerHeaderProps {
  title: string;
  /** Stands at the right end. */
  children?: ReactNode;
}

/** The title above the fields of one of several kids. */
export function BabyPickerHeader({ title, children }: BabyPickerHeaderProps) {
  return (
    <header className={styles.header}>
      <h3 className={styles.title}>{title}</h3>
      {children}
    </header>
  );
}
