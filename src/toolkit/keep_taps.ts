import { scrollNotifications } from './scroll_notifications';
import { pressTime } from './use_long_press';

/**
 * Lets buttons take the tap that stops a gliding list, unless they lie in it: browsers give no click for
 * such a touch, wherever it lands.
 */
export function keepTaps() {
  let press: { button: HTMLElement; time: number } | undefined;

  addEventListener('touchstart', ({ target, touches, timeStamp: time, defaultPrevented }) => {
    const button = (target as Element).closest('button');
    const gliding = scrollNotifications.scrollers;
    const isInside = gliding.some((list) => list.contains(button));
    const isLost = gliding.length > 0 && !isInside && touches.length === 1;
    press = button && isLost && !defaultPrevented ? { button, time } : undefined;
  });
  // Browsers keep to themselves how little a resting finger moves.
  addEventListener('touchmove', () => (press = undefined));

  addEventListener('touchend', (event) => {
    const [touch] = event.changedTouches;
    if (!press || !touch || !event.cancelable || event.defaultPrevented) return;
    const { button, time } = press;
    press = undefined;
    const isOver = button.contains(document.elementFromPoint(touch.clientX, touch.clientY));
    if (!isOver || event.timeStamp - time >= pressTime) return;
    // The list may have come to rest just before, and the browser's own click would follow.
    event.preventDefault();
    button.click();
  });
}
