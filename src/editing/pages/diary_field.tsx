import { useLayoutEffect, useRef } from 'react';
import styles from './diary_field.module.css';

const hint = '写下日记，宝贝长大了一起重温~';

interface DiaryFieldProps {
  text: string;
  /** Needs no rendering, which would take longer the more moments the page has. */
  onChange: (text: string) => void;
}

/** Grows with its text up to four lines, which then scroll. */
export function DiaryField({ text, onChange }: DiaryFieldProps) {
  const field = useRef<HTMLTextAreaElement>(null);
  const measure = useRef<HTMLDivElement>(null);

  const grow = () => {
    // An empty field shows its hint, and a last line that is empty needs something in it.
    if (measure.current) measure.current.textContent = `${field.current?.value || hint}\u200b`;
  };
  useLayoutEffect(() => {
    if (field.current && field.current.value !== text) field.current.value = text;
    grow();
  });

  return (
    <label className={styles.diary}>
      <div ref={measure} className={styles.measure} aria-hidden />
      <textarea
        ref={field}
        className={styles.field}
        rows={1}
        placeholder={hint}
        aria-label={hint}
        enterKeyHint="done"
        onChange={({ target }) => {
          onChange(target.value);
          grow();
        }}
        onKeyDown={({ key, shiftKey, nativeEvent, currentTarget }) => {
          if (key !== 'Enter' || shiftKey || nativeEvent.isComposing) return;
          nativeEvent.preventDefault();
          currentTarget.blur();
        }}
      />
    </label>
  );
}
