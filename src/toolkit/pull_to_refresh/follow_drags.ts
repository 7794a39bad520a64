import type { Pull } from './pull';

interface Point {
  readonly clientX: number;
  readonly clientY: number;
}

/** How far a pressed mouse moves before that is no click any more. */
const slop = 4;

/** Lets finger and mouse pull a list that is at its top. Gives the function that ends it. */
export function followDrags(scroller: HTMLElement, pull: Pull) {
  const listening = new AbortController();
  const { signal } = listening;
  let last: Point = { clientX: 0, clientY: 0 };
  let drag: 'none' | 'new' | 'vertical' | 'pulling' | 'foreign' = 'none';

  const start = (point: Point) => {
    last = point;
    drag = pull.hold() ? 'pulling' : 'new';
  };

  /** Whether the pull takes the move. */
  const move = (point: Point) => {
    const x = point.clientX - last.clientX;
    const y = point.clientY - last.clientY;
    last = point;
    // A swipe to the side stays one, wherever it goes then.
    if (drag === 'new') drag = Math.abs(x) > Math.abs(y) ? 'foreign' : 'vertical';
    if (drag === 'vertical' && y > 0 && scroller.scrollTop <= 0) drag = 'pulling';
    if (drag !== 'pulling') return false;
    pull.move(y);
    return true;
  };

  const touchStart = ({ touches, target }: TouchEvent) => {
    const [finger] = touches;
    if (!finger) return;
    // A touch ends where it began, even if that is no longer in the list.
    const touched = target as HTMLElement;
    touched.addEventListener('touchend', touchEnd);
    touched.addEventListener('touchcancel', touchEnd);
    if (touches.length === 1) start(finger);
    else if (drag !== 'pulling') drag = 'foreign';
  };

  const touchMove = (event: TouchEvent) => {
    const [finger] = event.touches;
    if (!finger) return;
    // Something in the list follows the finger itself.
    if (event.defaultPrevented && drag === 'new') drag = 'foreign';
    if (!move(finger)) return;
    if (event.cancelable) event.preventDefault();
    // The browser has scrolled the list to its top, and would go on when the finger turns back.
    else scroller.style.overflowY = 'hidden';
  };

  const touchEnd = (event: TouchEvent) => {
    const [finger] = event.touches;
    if (finger) {
      last = finger;
      return;
    }
    scroller.style.overflowY = '';
    if (drag === 'pulling') {
      // What lies under the finger isn't tapped.
      if (event.cancelable) event.preventDefault();
      if (event.type === 'touchcancel') pull.settle();
      else pull.release();
    }
    drag = 'none';
  };

  const mouseDown = (event: MouseEvent) => {
    if (event.button === 0) start(event);
  };

  const mouseMove = (event: MouseEvent) => {
    if (drag === 'none') return;
    // The button may have been released where nobody told.
    if (!(event.buttons & 1)) mouseUp();
    else if (drag !== 'new' || getDistance(last, event) > slop) move(event);
  };

  const mouseUp = () => {
    if (drag === 'pulling') {
      // What lies under the mouse isn't clicked.
      const stop = (event: MouseEvent) => event.stopPropagation();
      addEventListener('click', stop, { capture: true });
      setTimeout(() => removeEventListener('click', stop, { capture: true }));
      pull.release();
    }
    drag = 'none';
  };

  scroller.addEventListener('touchstart', touchStart, { passive: true, signal });
  scroller.addEventListener('touchmove', touchMove, { passive: false, signal });
  scroller.addEventListener('mousedown', mouseDown, { signal });
  addEventListener('mousemove', mouseMove, { signal });
  addEventListener('mouseup', mouseUp, { signal });
  // Neither the list nor the browser has a pull of its own.
  scroller.style.overscrollBehaviorY = 'none';
  return () => {
    listening.abort();
    drag = 'none';
    scroller.style.overflowY = '';
    scroller.style.overscrollBehaviorY = '';
  };
}

function getDistance(from: Point, to: Point) {
  return Math.hypot(to.clientX - from.clientX, to.clientY - from.clientY);
}
