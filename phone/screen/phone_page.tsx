import type { ReactNode } from 'react';
import styles from './phone_page.module.css';

interface PhonePageProps {
  title: ReactNode;
  onClose: () => void;
  children: ReactNode;
}

/** A page of the phone itself, over the app. */
export function PhonePage({ title, onClose, children }: PhonePageProps) {
  return (
    <section className={styles.page}>
      <header className={styles.header}>
        <button type="button" aria-label="Close" className={styles.close} onClick={onClose}>
          <svg viewBox="0 0 24 24" aria-hidden="true">
            <path d="M6 6l12 12M18 6L6 18" />
          </svg>
        </button>
        <h1>{title}</h1>
      </header>
      <div className={styles.content}>{children}</div>
    </section>
  );
}
