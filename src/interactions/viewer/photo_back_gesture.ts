import { Mover } from '../../toolkit/pan_zoom/mover';
import { decelerate } from '../../toolkit/pan_zoom/pan_zoom';

const returnTime = 250;

/** Pulls the photo in sight down, out of the viewer. The bars and the black around it fade. */
export class PhotoBackGesture {
  readonly #photo = new Mover();
  readonly surroundings = new Set<HTMLElement>();
  #returns: Animation[] = [];

  /** For the `ref` of what follows the finger. */
  readonly attach = this.#photo.attach;

  /** For the `ref` of what fades meanwhile. */
  readonly attachSurrounding = (element: HTMLElement | null) => {
    if (!element) return;
    this.surroundings.add(element);
    return () => void this.surroundings.delete(element);
  };

  /** How far the photo is from its place. */
  get #offset() {
    return this.#photo.place.y;
  }

  get element() {
    return this.#photo.element;
  }

  get isAway() {
    return this.#offset !== 0;
  }

  dragStart() {
    this.#photo.hold();
    for (const animation of this.#returns) animation.cancel();
  }

  dragUpdate(way: number) {
    // Only a pull downwards begins.
    if (!this.isAway && way <= 0) return;
    const y = this.#offset + way;
    this.#photo.put({ x: 0, y, scale: Math.min(1, 1 - (0.5 * Math.abs(y)) / innerHeight) });
    this.#fade(0.5 + y / innerHeight / 8);
  }

  /** Whether the viewer closes; else the photo returns. The speed is in screen heights a second. */
  dragEnd(speed: number) {
    if (!this.isAway) {
      // It may have been away, and brought back to its very place.
      this.#fade(0);
      return false;
    }
    if (Math.abs(speed) >= 1 ? speed > 0 : this.#offset >= innerHeight / 8) return true;
    this.#animateToOriginal();
    return false;
  }

  reset() {
    this.#photo.reset();
  }

  #animateToOriginal() {
    const part = Math.min(Math.max(this.#offset / innerHeight / 8, 0), 1);
    const timing = { duration: returnTime, easing: decelerate };
    this.#photo.glide({ x: 0, y: 0, scale: 1 }, timing, part * returnTime);
    this.#fade(0);
    this.#returns = [...this.surroundings].map((element) => {
      const animation = element.animate({ opacity: [1 - part, 1] }, timing);
      animation.currentTime = part * returnTime;
      return animation;
    });
  }

  #fade(value: number) {
    const opacity = String(1 - Math.min(Math.max(value, 0), 1));
    for (const element of this.surroundings) element.style.opacity = opacity;
  }
}
