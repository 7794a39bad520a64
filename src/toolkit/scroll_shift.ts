/** A scroller has moved by `way`, and what it shows has stayed in its place on the screen. */
export class ScrollShift extends Event {
  static readonly type = 'scrollshift';

  constructor(readonly way: number) {
    super(ScrollShift.type);
  }
}

/**
 * For a change of what lies above the things in sight: does the scrolling that keeps them where they
 * are, and tells of it, since whatever follows the scroller would take it for the user's.
 */
export function shiftScroll(scroller: HTMLElement, scroll: () => void) {
  const before = scroller.scrollTop;
  scroll();
  const way = scroller.scrollTop - before;
  if (way !== 0) scroller.dispatchEvent(new ScrollShift(way));
}
