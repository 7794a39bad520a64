/** What a held tile does from then on. Places are those of the finger or the mouse on the screen. */
export interface Drag {
  move: (x: number, y: number) => void;
  /** `isDropped` says that the user has let it go, and not that something has broken in. */
  end: (isDropped: boolean) => void;
}

/** As long as a phone takes to tell a tap from a hold, in milliseconds. */
const holdTime = 500;

/** A finger never rests wholly still. */
const slack = 10;

/** By these, other fingers would reach the page. */
const otherInput = ['touchstart', 'pointerdown', 'mousedown', 'click', 'contextmenu'];

/**
 * Has a finger or the mouse drag what it has held for a while. Until then it can scroll the page, and
 * while it drags nothing else can do anything there. Gives what ends all that.
 */
export function followHolds(
  box: HTMLElement,
  begin: (target: Element, x: number, y: number) => Drag | undefined,
) {
  let hold: AbortController | undefined;
  let drag: Drag | undefined;

  const end = (isDropped: boolean) => {
    const ended = drag;
    drag = undefined;
    hold?.abort();
    hold = undefined;
    ended?.end(isDropped);
  };

  const start = ({ target, pointerId, isPrimary, button, clientX, clientY }: PointerEvent) => {
    end(false);
    if (!isPrimary || button !== 0 || !(target instanceof Element)) return;
    hold = new AbortController();
    const { signal } = hold;
    const follow = (type: string, listener: (event: PointerEvent) => void) =>
      window.addEventListener(
        type,
        (event) => {
          if (event instanceof PointerEvent && event.pointerId === pointerId) listener(event);
        },
        { signal },
      );

    const timer = setTimeout(() => {
      drag = begin(target, clientX, clientY);
      if (!drag) return;
      // Not on an iPhone, whose web views can't.
      navigator.vibrate?.(20);
      // The mouse may leave the window.
      target.setPointerCapture(pointerId);
      keepOthersOut(signal);
    }, holdTime);
    signal.addEventListener('abort', () => clearTimeout(timer));

    follow('pointermove', ({ clientX: x, clientY: y }) => {
      if (drag) drag.move(x, y);
      else if (Math.hypot(x - clientX, y - clientY) > slack) end(false);
    });
    follow('pointerup', () => end(true));
    follow('pointercancel', () => end(false));
  };

  const isOver = new AbortController();
  const { signal } = isOver;
  // Has to be there before the finger, or the page scrolls.
  const keepPage = (event: Event) => drag && event.preventDefault();
  box.addEventListener('touchmove', keepPage, { signal, passive: false });
  box.addEventListener('contextmenu', (event) => hold && event.preventDefault(), { signal });
  box.addEventListener('pointerdown', start, { signal });
  return () => {
    isOver.abort();
    end(false);
  };
}

/** Also the click with which a mouse lets go. */
function keepOthersOut(signal: AbortSignal) {
  const keepOut = (event: Event) => {
    event.preventDefault();
    event.stopPropagation();
  };
  for (const type of otherInput) {
    window.addEventListener(type, keepOut, { capture: true, passive: false });
  }
  signal.addEventListener('abort', () =>
    setTimeout(() => {
      for (const type of otherInput) window.removeEventListener(type, keepOut, { capture: true });
    }),
  );
}
