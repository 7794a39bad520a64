import { ChangeNotifier } from '../../platform/change_notifier';
import type { FingerListener, FingerMove } from '../../toolkit/pan_zoom/follow_fingers';
import type { PanZoom } from '../../toolkit/pan_zoom/pan_zoom';
import type { GalleryController } from './gallery_controller';
import { PageStrip } from './page_strip';
import { PhotoBackGesture } from './photo_back_gesture';

/** How long no finger has touched a zoomed photo until there is time for its sharper picture. */
const restTime = 300;

/** Says what a finger moves: the pages, the photo in sight, or that photo out of the viewer. */
export class GalleryGestures extends ChangeNotifier<void> implements FingerListener {
  readonly strip: PageStrip;
  readonly pull = new PhotoBackGesture();
  /** What can be zoomed on the pages, by their places. */
  readonly photos = new Map<number, PanZoom>();
  #moved: 'pages' | 'photo' | 'pull' | 'nothing' = 'nothing';
  #hasStopped = false;
  #isResting = false;
  #restTimer: ReturnType<typeof setTimeout> | undefined;

  constructor(private readonly gallery: GalleryController) {
    super();
    this.strip = new PageStrip(gallery);
  }

  /** Whether a zoomed photo lies still. Its listeners hear when that changes. */
  get isResting() {
    return this.#isResting;
  }

  /** What can be zoomed in sight. */
  get photo() {
    return this.photos.get(this.gallery.currentIndex);
  }

  /** Whether the finger that was down last has stopped a gliding photo. */
  get hasStopped() {
    return this.#hasStopped;
  }

  hold() {
    this.#setResting(false);
    this.strip.hold();
    this.pull.dragStart();
    this.#hasStopped = this.photo?.hold() ?? false;
  }

  begin(way: { x: number; y: number } | undefined) {
    if (this.pull.isAway) this.#moved = 'pull';
    else if (this.strip.isAway) this.#moved = 'pages';
    else if (!way || this.photo?.isZoomed) this.#moved = 'photo';
    else if (Math.abs(way.x) > Math.abs(way.y)) this.#moved = 'pages';
    else this.#moved = this.gallery.options.enabledTransition ? 'pull' : 'nothing';
  }

  move({ x, y, zoom, middle, fingers }: FingerMove) {
    // The second finger may come late.
    if (fingers > 1 && !this.pull.isAway && !this.strip.isAway) this.#moved = 'photo';
    if (this.#moved === 'pages') this.strip.move(x);
    if (this.#moved === 'pull') this.pull.dragUpdate(y);
    if (this.#moved !== 'photo') return;
    if (fingers > 1) {
      this.photo?.zoom(zoom, middle);
      this.photo?.move(x, y);
      return;
    }
    // At the photo's edge the same finger turns the page.
    const left = this.photo?.move(this.strip.moveBack(x), y) ?? 0;
    if (left !== 0 && (this.strip.isAway || Math.abs(x) > Math.abs(y))) this.strip.move(left);
  }

  end(speed: { x: number; y: number }) {
    // A tap may have stopped what was still gliding.
    if (this.pull.isAway || this.#moved === 'pull') {
      if (this.pull.dragEnd((speed.y * 1000) / innerHeight)) this.gallery.close();
    } else if (this.strip.isAway) this.#releaseStrip(speed);
    else if (this.#moved === 'photo') this.photo?.release(speed);
    this.#moved = 'nothing';
    this.#waitForRest();
  }

  zoom(factor: number, middle: { x: number; y: number }) {
    this.photo?.hold();
    this.photo?.zoom(factor, middle);
    this.#setResting(false);
    this.#waitForRest();
  }

  /** Shows the page in sight as it was at first. */
  reset() {
    this.strip.reset();
    this.photo?.reset();
    this.#setResting(false);
  }

  /** When the viewer goes. */
  dispose() {
    clearTimeout(this.#restTimer);
  }

  #releaseStrip({ x, y }: { x: number; y: number }) {
    // A finger that flicks up or down a zoomed photo strays to the side.
    const isStraying = this.#moved === 'photo' && Math.abs(y) > Math.abs(x);
    if (isStraying) this.photo?.release({ x: 0, y });
    this.strip.release(isStraying ? 0 : x);
  }

  #waitForRest() {
    if (!this.photo?.isZoomed) return;
    this.#restTimer = setTimeout(() => this.#setResting(true), restTime);
  }

  #setResting(isResting: boolean) {
    clearTimeout(this.#restTimer);
    if (isResting === this.#isResting) return;
    this.#isResting = isResting;
    this.notify();
  }
}
