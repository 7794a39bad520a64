import styles from './mine_center_page.module.css';

interface ToolFieldProps {
  hint: string;
  /** What is in the field at first. */
  start?: string;
  /** Gets the text when the user has ended it. */
  onSubmit: (text: string) => void;
}

/** A line to type a setting in. */
export function ToolField({ hint, start, onSubmit }: ToolFieldProps) {
  return (
    <input
      className={styles.field}
      placeholder={hint}
      aria-label={hint}
      defaultValue={start}
      autoComplete="off"
      enterKeyHint="done"
      onKeyDown={({ key, nativeEvent, currentTarget }) => {
        if (key !== 'Enter' || nativeEvent.isComposing) return;
        onSubmit(currentTarget.value.trim());
        currentTarget.blur();
      }}
    />
  );
}
