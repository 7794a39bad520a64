import type { Navigator } from '../../src/toolkit/navigator/navigator';
import styles from './toast.module.css';

/** Milliseconds. */
const displayTime = 2000;

let hideLast = () => {};

/** Shows a short message in the middle of the screen, above whatever is there. */
export function showToast(screen: Navigator, message: string) {
  hideLast();
  const hide = screen.overlay.insert(
    <p role="alert" className={styles.toast}>
      {message}
    </p>,
  );
  hideLast = hide;
  setTimeout(hide, displayTime);
}
