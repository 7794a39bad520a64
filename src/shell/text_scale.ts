import { device } from '../platform/device';

/** The screen width that text sizes are designed for. */
const designWidth = 375;

/** Lets texts, and only them, grow with the screen and with the user's text size. */
export function followTextScale() {
  const follow = () => {
    // On its side a screen is no wider, and a keyboard may leave it little height.
    const width = Math.min(innerWidth, Math.max(innerHeight, designWidth));
    const scale = (width / designWidth) * device.textScale;
    document.documentElement.style.setProperty('--text-scale', String(scale));
  };
  addEventListener('resize', follow);
  device.subscribe(follow);
  follow();
}
