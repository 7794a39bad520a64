import type { FingerListener, FingerMove } from '../../toolkit/pan_zoom/follow_fingers';
import { Mover, type Place } from '../../toolkit/pan_zoom/mover';
import {
  contain,
  decelerate,
  fillFrame,
  type Size,
  zoomAbout,
} from '../../toolkit/pan_zoom/pan_zoom';

const minScale = 1;
const maxScale = 2;

/** In milliseconds. */
const returnTime = 200;

/** The finest that a square is cut, in pixels for one of the screen. */
const finest = 1.5;

/**
 * Moves and zooms a photo below a square as wide as the screen. The photo follows the fingers anywhere,
 * and comes back into the square once they let go of it.
 */
export class PhotoCrop implements FingerListener {
  readonly #mover = new Mover();
  /** For the `ref` of an element as large as the screen, with the photo in its middle. */
  readonly attach = this.#mover.attach;

  hold() {
    this.#mover.hold();
  }

  begin() {}

  move({ x, y, zoom, middle }: FingerMove) {
    const { place } = this.#mover;
    const zoomed = zoomAbout(place, place.scale * zoom, middle);
    this.#mover.put({ ...zoomed, x: zoomed.x + x, y: zoomed.y + y });
  }

  end() {
    const { place } = this.#mover;
    const end = this.#settle(place);
    if (end.x === place.x && end.y === place.y && end.scale === place.scale) return;
    this.#mover.glide(end, { duration: returnTime, easing: decelerate });
  }

  zoom(factor: number, middle: { x: number; y: number }) {
    this.#mover.hold();
    const { place } = this.#mover;
    this.#mover.put(this.#settle(zoomAbout(place, limit(place.scale * factor), middle)));
  }

  /** Cuts out what is in the square, or will be once the photo lies still. Gives it as PNG. */
  async cut() {
    const photo = this.#photo;
    if (!photo) throw new Error('There is no photo');
    const { x, y, scale } = this.#mover.place;
    const { width, height } = this.#measure();
    const ratio = Math.min(devicePixelRatio, finest);
    const canvas = document.createElement('canvas');
    canvas.width = canvas.height = Math.ceil(innerWidth * ratio);
    const context = canvas.getContext('2d', { alpha: false });
    if (!context) throw new Error('There is nothing to draw on');
    context.imageSmoothingQuality = 'high';
    context.scale(ratio, ratio);
    context.translate(innerWidth / 2 + x, innerWidth / 2 + y);
    context.scale(scale, scale);
    context.drawImage(photo, -width / 2, -height / 2, width, height);
    const png = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve));
    if (!png) throw new Error('The photo can not be cut');
    return new Uint8Array(await png.arrayBuffer());
  }

  get #photo() {
    return this.#mover.element?.querySelector('img');
  }

  /** Where the photo comes to rest: it leaves no gap in a square that it can fill. */
  #settle(place: Place) {
    const square = { width: innerWidth, height: innerWidth };
    const scaled = zoomAbout(place, limit(place.scale), { x: 0, y: 0 });
    return fillFrame(scaled, { frame: square, content: this.#measure() });
  }

  /** The photo on the screen at the scale 1. */
  #measure(): Size {
    const { naturalWidth: width = 0, naturalHeight: height = 0 } = this.#photo ?? {};
    const screen = { width: innerWidth, height: innerHeight };
    return width && height ? contain({ width, height }, screen) : screen;
  }
}

const limit = (scale: number) => Math.min(Math.max(scale, minScale), maxScale);
