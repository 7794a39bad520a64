import { device } from '../platform/device';

/** The screen width that text sizes are designed for. */
const designWidth = 375;

/** Lets texts, and only them, grow with the screen and with the user's text size. */
export function followTextScale() {
  const follow = () => {
    const scale = (innerWidth / designWidth) * device.textScale;
    document.documentElement.style.setProperty('--text-scale', String(scale));
  };
  addEventListener('resize', follow);
  device.subscribe(follow);
  follow();
}
