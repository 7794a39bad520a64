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

/** Lets a banner hang over all that the screen shows, until it is tapped or some time has passed. */
export function showNotification(screen: Navigator, { title, text, hint, onTap }: Notice) {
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
  setTimeout(hide, displayTime);
}
