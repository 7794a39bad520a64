import type { PointerEvent } from 'react';
import styles from './letter_index_view.module.css';

const letters = [...'ABCDEFGHIJKLMNOPQRSTUVWXYZ#'];

interface LetterIndexViewProps {
  selected: string;
  /** Called on and on while a finger moves over the letters. */
  onTouch: (letter: string) => void;
}

/** The letters at the right edge, each a way to its contacts. */
export function LetterIndexView({ selected, onTouch }: LetterIndexViewProps) {
  const touch = ({ currentTarget, clientY }: PointerEvent) => {
    const { top, height } = currentTarget.getBoundingClientRect();
    const cell = Math.trunc(((clientY - top) / height) * letters.length);
    onTouch(letters[Math.min(Math.max(cell, 0), letters.length - 1)] ?? '');
  };
  return (
    <nav
      className={styles.index}
      aria-label="字母索引"
      onPointerDown={(event) => {
        event.currentTarget.setPointerCapture(event.pointerId);
        touch(event);
      }}
      onPointerMove={(event) => {
        if (event.currentTarget.hasPointerCapture(event.pointerId)) touch(event);
      }}
    >
      {letters.map((letter) => (
        <button
          key={letter}
          type="button"
          className={styles.letter}
          aria-pressed={letter === selected}
          onClick={() => onTouch(letter)}
        >
          {letter}
        </button>
      ))}
    </nav>
  );
}
