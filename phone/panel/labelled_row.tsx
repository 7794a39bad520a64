import { type ReactNode, useId } from 'react';
import styles from './panel.module.css';

/** Controls that belong together, beside their label. WebKit would put a `legend` above them. */
export function LabelledRow({ label, children }: { label: string; children: ReactNode }) {
  const id = useId();
  return (
    <fieldset className={styles.choice} aria-labelledby={id}>
      <span id={id}>{label}</span>
      {children}
    </fieldset>
  );
}
