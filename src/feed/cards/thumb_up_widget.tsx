import { useState } from 'react';
import { SelectableButton } from './selectable_button';
import styles from './thumb_up_widget.module.css';

/** The thumb of a like. It pops when somebody likes what they see, not when they have liked it before. */
export function ThumbUpWidget({ selected }: { selected: boolean }) {
  const [wasSelected, setWasSelected] = useState(selected);
  const [isPopping, setPopping] = useState(false);
  if (selected !== wasSelected) {
    setWasSelected(selected);
    setPopping(selected);
  }
  return (
    <span className={isPopping ? styles.popping : styles.thumb}>
      <SelectableButton
        iconPath="assets/icon_like_new.svg"
        selectedIconPath="assets/icon_thumbup_enable.svg"
        package="feed_cards"
        selected={selected}
      />
    </span>
  );
}
