import { Mover, type Place } from './mover';

export interface Size {
  readonly width: number;
  readonly height: number;
}

/** The frame, and what lies in its middle, at the scale 1. */
interface Measures {
  readonly frame: Size;
  readonly content: Size;
  readonly minScale: number;
  readonly maxScale: number;
}

/** How long a picture glides on when a finger lets go of it, in milliseconds. */
const glideTime = 500;

/** Moves and zooms a picture in its frame. Its edges never come into a frame that it can fill. */
export class PanZoom {
  readonly #mover = new Mover();
  /** For the `ref` of the element that moves. */
  readonly attach = this.#mover.attach;

  /** Is asked anew each time: a picture may come late, and a frame may turn. */
  constructor(private readonly measure: (element: HTMLElement) => Measures) {}

  get element() {
    return this.#mover.element;
  }

  get place() {
    return this.#mover.place;
  }

  get isZoomed() {
    return this.place.scale > 1;
  }

  /** Stops the picture where it is, and tells whether it was gliding. */
  hold() {
    return this.#mover.hold();
  }

  /** Gives that part of the way to the side for which there was no room. */
  move(x: number, y: number) {
    const { place } = this;
    const wanted = { ...place, x: place.x + x, y: place.y + y };
    this.#mover.put(this.#fit(wanted));
    return wanted.x - this.place.x;
  }

  /** Zooms so that the point, counted from the middle of the frame, stays where it is. */
  zoom(factor: number, point: { x: number; y: number }) {
    const { place, element } = this;
    if (!element) return;
    const { minScale, maxScale } = this.measure(element);
    const scale = Math.min(Math.max(place.scale * factor, minScale), maxScale);
    this.#mover.put(this.#fit(zoomAbout(place, scale, point)));
  }

  /** Lets the picture go, at a speed in pixels a millisecond. */
  release(speed: { x: number; y: number }) {
    const { x, y, scale } = this.place;
    const way = glideTime / 2;
    const end = this.#fit({ scale, x: x + speed.x * way, y: y + speed.y * way });
    if (end.x === x && end.y === y) return;
    this.#mover.glide(end, { duration: glideTime, easing: decelerate });
  }

  reset() {
    this.#mover.reset();
  }

  #fit(place: Place): Place {
    return this.element ? fillFrame(place, this.measure(this.element)) : place;
  }
}

/** Where a picture lies with that scale if the point, counted from the middle, stays where it is. */
export function zoomAbout(place: Place, scale: number, { x, y }: { x: number; y: number }): Place {
  const growth = scale / place.scale;
  return { scale, x: x - (x - place.x) * growth, y: y - (y - place.y) * growth };
}

/** The nearest place where a picture fills the frame, or lies in its middle if it is too small. */
export function fillFrame(
  { x, y, scale }: Place,
  { frame, content }: Pick<Measures, 'frame' | 'content'>,
): Place {
  const roomX = Math.max(0, (content.width * scale - frame.width) / 2);
  const roomY = Math.max(0, (content.height * scale - frame.height) / 2);
  return { scale, x: clamp(x, roomX), y: clamp(y, roomY) };
}

/** 1 - (1 - t)², which begins twice as fast as it goes on average. */
export const decelerate = 'cubic-bezier(0.3333, 0.6667, 0.6667, 1)';

function clamp(value: number, limit: number) {
  return Math.min(Math.max(value, -limit), limit);
}

/** The size of a picture that lies in a frame as a whole. */
export function contain(picture: Size, frame: Size): Size {
  const scale = Math.min(frame.width / picture.width, frame.height / picture.height);
  return { width: picture.width * scale, height: picture.height * scale };
}
