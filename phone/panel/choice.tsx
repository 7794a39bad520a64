import { useId } from 'react';
import styles from './panel.module.css';

interface ChoiceProps<Value> {
  label: string;
  /** By their names. */
  options: Readonly<Record<string, Value>>;
  value: Value;
  onChoose: (value: Value) => void;
}

/** One of a few values, all of them in sight. */
export function Choice<Value>({ label, options, value, onChoose }: ChoiceProps<Value>) {
  const group = useId();
  return (
    <fieldset className={styles.choice}>
      <legend>{label}</legend>
      {Object.entries(options).map(([name, option]) => (
        <label key={name}>
          <input
            type="radio"
            name={group}
            checked={option === value}
            onChange={() => onChoose(option)}
          />
          {name}
        </label>
      ))}
    </fieldset>
  );
}
