/** How long a list rests after a touch, in milliseconds. */
const rest = 1000;

/** Knows when a list may scroll by itself: not while it is touched, nor right after that. */
export class TouchRest {
  #end = 0;

  get isOver() {
    return performance.now() >= this.#end;
  }

  /** Hears of each finger on the list. */
  readonly begin = ({ target }: { target: EventTarget }) => {
    this.#end = Number.POSITIVE_INFINITY;
    // What was touched may leave the list, and then only that itself hears of the finger's end.
    target.addEventListener('touchend', this.#lift);
    target.addEventListener('touchcancel', this.#lift);
  };

  readonly #lift = (event: Event) => {
    if ((event as TouchEvent).touches.length === 0) this.#end = event.timeStamp + rest;
  };
}
