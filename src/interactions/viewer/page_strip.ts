import { Mover } from '../../toolkit/pan_zoom/mover';
import type { GalleryController } from './gallery_controller';

const motion = { duration: 280, easing: 'cubic-bezier(0.2, 0.7, 0.3, 1)' };

/** From this speed on a swipe turns the page however short it is, in pixels a millisecond. */
const flick = 0.2;

/** The pages side by side, moved so that one of them is in sight. */
export class PageStrip {
  readonly #mover = new Mover();
  /** For the `ref` of the strip. */
  readonly attach = this.#mover.attach;
  /** The page that lies where the strip begins. */
  readonly first: number;
  /** How far the finger has moved the strip. */
  #way = 0;

  constructor(private readonly gallery: GalleryController) {
    this.first = gallery.currentIndex;
  }

  get isAway() {
    return this.#offset !== 0;
  }

  /** Brings the current page in sight at once. */
  reset() {
    this.#mover.put(this.#getPlace(this.gallery.currentIndex));
  }

  hold() {
    this.#mover.hold();
    this.#way = 0;
    if (Math.abs(this.#offset) < 1) this.reset();
  }

  move(way: number) {
    const { currentIndex, total } = this.gallery;
    const offset = this.#offset + way;
    const isOutside = offset > 0 ? currentIndex === 0 : currentIndex === total - 1;
    const x = this.#mover.place.x + (isOutside ? way / 3 : way);
    this.#mover.put({ x, y: 0, scale: 1 });
    this.#way += way;
  }

  /** Moves the page in sight back to its place, and gives what is left of the way then. */
  moveBack(way: number) {
    const offset = this.#offset;
    if (offset === 0) return way;
    const isBack = Math.sign(way) !== Math.sign(offset);
    const left = isBack ? Math.sign(way) * Math.max(0, Math.abs(way) - Math.abs(offset)) : 0;
    if (left === 0) this.move(way);
    else this.reset();
    return left;
  }

  /** Turns to the page that the finger wants, at its speed in pixels a millisecond. */
  release(speed: number) {
    const step =
      Math.abs(speed) < flick
        ? Math.round(-this.#offset / innerWidth)
        : // A finger that turns back keeps the page.
          Math.sign(speed) === Math.sign(this.#way) && -Math.sign(speed);
    this.turn(Number(step));
  }

  /** Turns so many pages on, or back, as far as there are any. */
  turn(step: number) {
    const { gallery } = this;
    const index = Math.max(Math.min(gallery.currentIndex + step, gallery.total - 1), 0);
    this.#mover.glide(this.#getPlace(index), motion);
    gallery.showPage(index);
  }

  get #offset() {
    return this.#mover.place.x - this.#getPlace(this.gallery.currentIndex).x;
  }

  #getPlace(index: number) {
    return { x: (this.first - index) * innerWidth, y: 0, scale: 1 };
  }
}
