import type { Transition } from './route';

export const slideFromBelow: Transition = {
  keyframes: [{ transform: 'translateY(100%)' }, { transform: 'none' }],
  duration: 250,
  easing: 'ease-out',
};

export const fade: Transition = { keyframes: [{ opacity: 0 }, { opacity: 1 }], duration: 150 };
