/** Where an element lies: moved away from its own place, and then scaled about its middle. */
export interface Place {
  readonly x: number;
  readonly y: number;
  readonly scale: number;
}

const home: Place = { x: 0, y: 0, scale: 1 };

/** Lays an element where a gesture wants it, and lets it glide on once the gesture has ended. */
export class Mover {
  #place = home;
  #animation: Animation | undefined;
  #element: HTMLElement | null = null;

  /** For the element's `ref`. */
  readonly attach = (element: HTMLElement | null) => {
    this.#element = element;
    if (element) this.put(this.#place);
  };

  get element() {
    return this.#element;
  }

  /** Where it lies, or where it is gliding to. */
  get place() {
    return this.#place;
  }

  /** At once: what waits for the next rendering lies a frame behind the finger. */
  put(place: Place) {
    this.#animation?.cancel();
    this.#animation = undefined;
    this.#place = place;
    if (this.#element) this.#element.style.transform = toTransform(place);
  }

  /** Moves to a place by itself, the first part of the way already done if `skipped` says so. */
  glide(place: Place, timing: KeyframeAnimationOptions, skipped = 0) {
    this.hold();
    const transform = [toTransform(this.#place), toTransform(place)];
    this.put(place);
    this.#animation = this.#element?.animate({ transform }, timing);
    if (this.#animation) this.#animation.currentTime = skipped;
  }

  /** Stops it where it is, and tells whether it was gliding. */
  hold() {
    if (!this.#element || this.#animation?.playState !== 'running') return false;
    const { a, e, f } = new DOMMatrix(getComputedStyle(this.#element).transform);
    this.put({ x: e, y: f, scale: a });
    return true;
  }

  reset() {
    this.put(home);
  }
}

function toTransform({ x, y, scale }: Place) {
  return `translate3d(${x}px, ${y}px, 0) scale(${scale})`;
}
