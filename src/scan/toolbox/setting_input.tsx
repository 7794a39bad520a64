/*
 * Shows a setting's current value next to an input and applies the text on each change, not just
 * at the end. The typed text is state of its own, so the input keeps a refused text while the
 * value beside it stays.
 */
import { useState } from 'react';
import styles from './detect_config_page.module.css';
import type { InputSetting } from './input_settings';

interface SettingInputProps {
  setting: InputSetting;
  /** What was typed may have changed the setting. */
  onChange: () => void;
}

/** A setting with its value, and a line to type another one. */
export function SettingInput({ setting, onChange }: SettingInputProps) {
  const { label, unit = '', hint, isWhole, isText } = setting;
  // `??` lets an empty text from `getText` stand.
  const [text, setText] = useState(() => setting.getText?.() ?? setting.getValue());

  const change = (typed: string) => {
    // Drops everything but digits, so `1.5` becomes `15`.
    const next = isWhole ? typed.replace(/\D/g, '') : typed;
    setText(next);
    // Must precede `onChange`, whose listener may read the new value.
    setting.apply(next);
    onChange();
  };

  return (
    <label className={styles.cell}>
      {label}
      {setting.getValue()}
      {unit}
      <input
        className={styles.input}
        value={text}
        placeholder={hint}
        inputMode={isText ? 'text' : 'decimal'}
        enterKeyHint="done"
        autoComplete="off"
        onChange={({ target }) => change(target.value)}
        onKeyDown={({ key, currentTarget }) => {
          if (key === 'Enter') currentTarget.blur();
        }}
      />
    </label>
  );
}
