import type { Ref } from 'react';
import styles from './number_field.module.css';

interface NumberFieldProps {
  value: string;
  /** Hears only of texts that differ. */
  onChange: (text: string) => void;
  maxLength: number;
  /** What may come along when a number is pasted, and is left out. */
  ignored: RegExp;
  /** What belongs here. It stands in the field while that is empty. */
  hint: string;
  autoComplete: string;
  disabled?: boolean;
  isWrong?: boolean;
  ref: Ref<HTMLInputElement>;
}

/** A line that is typed with the keyboard for phone numbers. */
export function NumberField({
  value,
  onChange,
  maxLength,
  ignored,
  hint,
  isWrong,
  ...props
}: NumberFieldProps) {
  const report = (field: HTMLInputElement) => {
    if (field.value !== value) onChange(field.value);
  };
  return (
    <input
      {...props}
      type="tel"
      className={styles.field}
      value={value}
      placeholder={hint}
      aria-label={hint}
      aria-invalid={isWrong}
      onChange={({ target, nativeEvent }) => {
        // What an input method is at work on is left alone.
        if (!(nativeEvent as InputEvent).isComposing) tidy(target, maxLength, ignored);
        report(target);
      }}
      onCompositionEnd={({ currentTarget }) => {
        tidy(currentTarget, maxLength, ignored);
        report(currentTarget);
      }}
    />
  );
}

/**
 * Cuts what was put in to the room that there is. The browser's own limit would cut it before the
 * blanks are out, and lose the end of a number.
 */
function tidy(field: HTMLInputElement, maxLength: number, ignored: RegExp) {
  const { value } = field;
  const caret = field.selectionEnd ?? value.length;
  const after = value.slice(caret).replace(ignored, '').slice(0, maxLength);
  const before = value
    .slice(0, caret)
    .replace(ignored, '')
    .slice(0, maxLength - after.length);
  if (before + after === value) return;
  field.value = before + after;
  field.setSelectionRange(before.length, before.length);
}
