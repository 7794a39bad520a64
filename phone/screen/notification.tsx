import type { Navigator } from '../../src/toolkit/navigator/navigator';
import styles from './notification.module.css';

interface Notice {
  readonly title: string;
  readonly text: string;
  readonly hint: string;
  onTap(): void;
}

/** Milliseconds. */
const displayTime = 8000;

let hideLast = () => {};

/**
 * Lets a banner hang over all that the screen shows, until it is tapped, some time has passed or
 * the next one comes.
 */
export function showNotification(screen: Navigator, { title, text, hint, onTap }: Notice) {
  hideLast();
  const tap = () => {
    onTap();
    hide();
  };
  const hide = screen.overlay.insert(
    <button type="button" className={styles.banner} onClick={tap}>
      <strong>{title}</strong>
      {text}
      <small>{hint}</small>
    </button>,
  );
  hideLast = hide;
  setTimeout(hide, displayTime);
  return hide;
}
