import { type Ref, useId, useState } from 'react';
import { FieldError } from './field_error';
import styles from './limited_text_field.module.css';

interface LimitedTextFieldProps {
  ref?: Ref<HTMLInputElement>;
  value: string;
  /** Also gets what an input method is still at work on, such as the letters of a Chinese word. */
  onChange: (text: string) => void;
  /** As JavaScript counts. What goes beyond is cut, once the input method has ended. */
  maxLength: number;
  /** What belongs here. It stands in the field while that is empty. */
  hint: string;
  /** What is wrong with the text. It waits for the input method, too. */
  error?: string | undefined;
}

/** One line for a short text, such as a name. */
export function LimitedTextField({
  ref,
  value,
  onChange,
  maxLength,
  hint,
  error,
}: LimitedTextFieldProps) {
  const errorId = useId();
  const [isComposing, setComposing] = useState(false);
  const shownError = isComposing ? undefined : error;

  return (
    <div>
      <input
        ref={ref}
        className={styles.field}
        value={value}
        maxLength={maxLength}
        placeholder={hint}
        aria-label={hint}
        aria-invalid={shownError !== undefined}
        aria-describedby={shownError && errorId}
        autoComplete="off"
        autoCapitalize="none"
        enterKeyHint="done"
        onChange={({ target }) => onChange(target.value)}
        onCompositionStart={() => setComposing(true)}
        onCompositionEnd={({ currentTarget }) => {
          setComposing(false);
          onChange(currentTarget.value);
        }}
        onKeyDown={({ key, nativeEvent, currentTarget }) => {
          if (key === 'Enter' && !nativeEvent.isComposing) currentTarget.blur();
        }}
      />
      <FieldError id={errorId} text={shownError} />
    </div>
  );
}
