/*
 * Offers two genders as native radio inputs, each drawn with a RadioMark beside its title. No
 * choice is kept here: a tap reports "M" or "F" through onSelected, and the mark moves only once
 * the caller passes that value back as gender. With gender undefined neither is marked.
 */
import { useId } from 'react';
import styles from './gender_selector.module.css';
import { RadioMark } from './radio_mark';

interface GenderSelectorProps {
  maleTitle: string;
  femaleTitle: string;
  /** "M" or "F" */
  gender: string | undefined;
  onSelected: (gender: string) => void;
}

export function GenderSelector({
  maleTitle,
  femaleTitle,
  gender,
  onSelected,
}: GenderSelectorProps) {
  // Unique to each mounted selector, so that two of them in one document don't form a single radio
  // group.
  const name = useId();
  const options = [
    ['M', maleTitle],
    ['F', femaleTitle],
  ] as const;

  return (
    <div className={styles.options} role="radiogroup" aria-label="性别">
      {options.map(([value, title]) => (
        <label
          key={value}
          className={styles.option}
          // The focus would scroll the page away from under the mouse, and the click would miss.
          onMouseDown={(event) => event.preventDefault()}
        >
          <input
            type="radio"
            name={name}
            checked={gender === value}
            onChange={() => onSelected(value)}
          />
          <RadioMark isSelected={gender === value} size={20} color="var(--emphasis80)" />
          {title}
        </label>
      ))}
    </div>
  );
}
