import type { ReactNode } from 'react';
import styles from './status_row.module.css';

interface StatusRowProps {
  icon: ReactNode;
  title: ReactNode;
  text?: ReactNode;
  /** What the user can do about it. */
  children?: ReactNode;
}

export function StatusRow({ icon, title, text, children }: StatusRowProps) {
  return (
    <div className={styles.row}>
      {icon}
      <div className={styles.words}>
        <h2 className={styles.title}>{title}</h2>
        {text && <p className={styles.text}>{text}</p>}
      </div>
      {children}
    </div>
  );
}
