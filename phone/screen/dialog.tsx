import type { ReactNode } from 'react';
import type { Navigator } from '../../src/toolkit/navigator/navigator';
import { fade } from '../../src/toolkit/navigator/transitions';
import styles from './dialog.module.css';

interface Question<Answer> {
  readonly title: string;
  readonly content?: ReactNode;
  /** By the names of their buttons, the one that agrees last. */
  readonly answers: Readonly<Record<string, Answer>>;
}

/** Asks the phone's owner. Completes without an answer when they go back. */
export function ask<Answer>(screen: Navigator, { title, content, answers }: Question<Answer>) {
  const dialog = screen.push<Answer>({
    view: (route) => (
      <div role="dialog" aria-modal="true" aria-label={title} className={styles.dialog}>
        <h2>{title}</h2>
        {content}
        <div className={styles.answers}>
          {Object.entries(answers).map(([name, answer]) => (
            <button key={name} type="button" onClick={() => route.close(answer)}>
              {name}
            </button>
          ))}
        </div>
      </div>
    ),
    isOpaque: false,
    barrier: { color: 'rgb(30 20 15 / 45%)', isDismissible: false },
    transition: fade,
  });
  return dialog.result;
}
