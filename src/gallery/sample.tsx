/*
 * Lays out the gallery: a titled section, a named frame for one view, and a row of buttons made
 * from a record. They hold no state and leave that to the samples that use them.
 */
import type { ReactNode } from 'react';
import styles from './sample.module.css';

interface SamplesProps {
  title: string;
  children: ReactNode;
}

export function Samples({ title, children }: SamplesProps) {
  return (
    <section className={styles.samples}>
      <h2 className={styles.title}>{title}</h2>
      {children}
    </section>
  );
}

interface SampleProps {
  name: string;
  /** For views that fill the place they are given. */
  height?: number;
  children: ReactNode;
}

/**
 * Without a height no inline height is set, and the style sheet and the content decide.
 */
export function Sample({ name, height, children }: SampleProps) {
  return (
    <figure className={styles.sample}>
      <figcaption className={styles.name}>{name}</figcaption>
      <div className={styles.view} style={{ height }}>
        {children}
      </div>
    </figure>
  );
}

/** Buttons that each try something out. */
export function Actions({ actions }: { actions: Record<string, () => void> }) {
  // The name is label and key in one. The action is the click handler itself: it gets the event,
  // and a promise it returns isn't waited for.
  return (
    <div className={styles.actions}>
      {Object.entries(actions).map(([name, run]) => (
        <button key={name} type="button" className={styles.action} onClick={run}>
          {name}
        </button>
      ))}
    </div>
  );
}
