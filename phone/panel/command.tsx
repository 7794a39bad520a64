import { type FormEvent, useState } from 'react';
import styles from './panel.module.css';

interface CommandProps {
  /** What the button says. */
  name: string;
  label: string;
  /** Texts to begin with, by their names. */
  examples: Readonly<Record<string, string>>;
  /** The example that is there at first, if it isn't the first one. */
  start?: string;
  /** Gets the text and the name of the example that it began with. What it gives is shown. */
  onRun: (text: string, example: string) => unknown;
}

/** A line of text, and a button that does something with it. */
export function Command({ name, label, examples, start, onRun }: CommandProps) {
  const names = Object.keys(examples);
  const [example, setExample] = useState(start ?? names[0] ?? '');
  const [text, setText] = useState(examples[example] ?? '');
  const [note, setNote] = useState('');

  const begin = (example: string) => {
    setExample(example);
    setText(examples[example] ?? '');
  };
  const run = async (event: FormEvent) => {
    event.preventDefault();
    try {
      setNote(String((await onRun(text, example)) ?? ''));
    } catch (error) {
      setNote((error as Error).message);
    }
  };

  return (
    <form className={styles.command} onSubmit={run}>
      {names.length > 1 ? (
        <select
          aria-label={`${label} example`}
          value={example}
          onChange={({ target }) => begin(target.value)}
        >
          {names.map((name) => (
            <option key={name}>{name}</option>
          ))}
        </select>
      ) : (
        <span>{label}</span>
      )}
      <input aria-label={label} value={text} onChange={({ target }) => setText(target.value)} />
      <button type="submit">{name}</button>
      {note && <output>{note}</output>}
    </form>
  );
}
