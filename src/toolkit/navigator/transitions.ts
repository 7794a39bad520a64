import { device } from '../../platform/device';
import type { Transition } from './route';

const slideFrom = (start: string): Transition => ({
  keyframes: [{ transform: start }, { transform: 'none' }],
  duration: 250,
  easing: 'ease-out',
});

/** Also the way in of full-screen dialogs. */
export const slideFromBelow = slideFrom('translateY(100%)');
export const slideFromLeft = slideFrom('translateX(-100%)');
export const slideFromRight = slideFrom('translateX(100%)');

export const fade: Transition = { keyframes: [{ opacity: 0 }, { opacity: 1 }], duration: 150 };

/** A page of Android: it appears while it rises a little. */
export const androidPage: Transition = {
  keyframes: [
    { opacity: 0, transform: 'translateY(48px)' },
    { opacity: 1, transform: 'none' },
  ],
  duration: 200,
  easing: 'ease-out',
};

/** A page of iOS: it sets off fast and settles slowly. */
export const iosPage: Transition = {
  ...slideFromRight,
  duration: 280,
  easing: 'cubic-bezier(0.25, 0.4, 0.45, 1)',
};

/** A page as the phone itself opens it. */
export const getNativePage = () => (device.isIos ? iosPage : androidPage);
