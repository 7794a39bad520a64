/*
 * Offers named values as radio buttons and leaves the chosen one to its parent.
 */
import { useId } from 'react';
import { LabelledRow } from './labelled_row';

interface ChoiceProps<Value> {
  label: string;
  /** By their names. */
  options: Readonly<Record<string, Value>>;
  /**
   * Compared with `===`, so an object must be the very one from the options. If none matches, no
   * button is checked.
   */
  value: Value;
  onChoose: (value: Value) => void;
}

/** One of a few values, all of them in sight. */
export function Choice<Value>({ label, options, value, onChoose }: ChoiceProps<Value>) {
  // Gives each choice a group name of its own. With a shared name, the browser would let only one
  // button be checked across all of them.
  const group = useId();
  return (
    <LabelledRow label={label}>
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
    </LabelledRow>
  );
}
