import { ChangeNotifier } from '../platform/change_notifier';
import { device } from '../platform/device';

/** The screen width that text sizes are designed for. */
const designWidth = 375;

/** How many times as large as designed texts are. */
class TextScale extends ChangeNotifier<void> {
  #value = 1;

  get value() {
    return this.#value;
  }

  change(value: number) {
    this.#value = value;
    document.documentElement.style.setProperty('--text-scale', String(value));
    this.notify();
  }
}

export const textScale = new TextScale();

/** Lets texts, and only them, grow with the screen and with the user's text size. */
export function followTextScale() {
  const follow = () => {
    // On its side a screen is no wider, and a keyboard may leave it little height.
    const width = Math.min(innerWidth, Math.max(innerHeight, designWidth));
    textScale.change((width / designWidth) * device.textScale);
  };
  addEventListener('resize', follow);
  device.subscribe(follow);
  follow();
}
