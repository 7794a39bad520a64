import { ChangeNotifier } from '../../platform/change_notifier';
import type { FingerListener, FingerMove } from '../../toolkit/pan_zoom/follow_fingers';

const glide = { duration: 300, easing: 'cubic-bezier(0.25, 0.1, 0.25, 1)' };

/** From this speed on a swipe turns the page however short it is, in pixels a millisecond. */
const flick = 0.2;

/**
 * Slides the pages of tabs sideways: the one in front, and beside it the one that comes or goes. Its
 * listeners hear of each move. All ways are in widths of the screen.
 */
export class TabSlide extends ChangeNotifier<void> implements FingerListener {
  #ids: readonly string[] = [];
  #frontId: string | undefined;
  #other: { readonly id: string; readonly place: 1 | -1 } | undefined;
  #strip: HTMLElement | null = null;
  /** Where the page in front lies, or from where it glides home. */
  #from = 0;
  #glide: Animation | undefined;
  #isDragging = false;

  /** `onTurn` hears which page the user has brought to the front. */
  constructor(private readonly onTurn: (id: string) => void) {
    super();
  }

  /** For the `ref` of what holds the pages. */
  readonly attach = (strip: HTMLElement | null) => {
    this.#strip = strip;
  };

  get frontId() {
    return this.#frontId;
  }

  /** The page beside the one in front, as long as that isn't alone. */
  get otherId() {
    return this.#other?.id;
  }

  /** How much of the other page is in sight, from 0 to 1. */
  get otherShare() {
    return Math.abs(this.#offset);
  }

  /** How many screens to the right of the one in front a page lies; none for one out of sight. */
  getPlace(id: string) {
    if (id === this.#frontId) return 0;
    return id === this.#other?.id ? this.#other.place : undefined;
  }

  /** There are other pages, or something else than the user has brought one to the front. */
  follow(ids: readonly string[], frontId: string | undefined) {
    this.#ids = ids;
    const isKnown = !this.#other || ids.includes(this.#other.id);
    if (frontId === this.#frontId && isKnown) return;
    this.#frontId = frontId;
    this.#rest();
  }

  /** The user has tapped a tab. */
  select(id: string) {
    if (id === this.#frontId) return;
    this.hold();
    const isNext = this.#getIndex(id) > this.#getIndex(this.#frontId);
    if (this.#other?.id !== id) {
      this.#other = { id, place: isNext ? 1 : -1 };
      this.#place(0);
    }
    this.#turn();
  }

  hold() {
    this.#isDragging = false;
    if (this.#glide) this.#place(this.#offset);
  }

  begin(way: { x: number; y: number } | undefined) {
    this.#isDragging = way !== undefined && Math.abs(way.x) > Math.abs(way.y);
  }

  move({ x }: FingerMove) {
    if (!this.#isDragging) return;
    const offset = this.#from + x / this.#width;
    const place = offset < 0 ? 1 : -1;
    if (offset !== 0 && this.#other?.place !== place) {
      const id = this.#ids[this.#getIndex(this.#frontId) + place];
      // Beyond the last page there is nothing to see.
      if (!id) {
        this.#rest();
        return;
      }
      this.#other = { id, place };
    }
    this.#place(Math.min(Math.max(offset, -1), 1));
    this.notify();
  }

  end({ x }: { x: number }) {
    if (!this.#other) return;
    const isFlick = this.#isDragging && Math.abs(x) >= flick;
    const isTurning = isFlick ? Math.sign(x) === -this.#other.place : this.otherShare > 0.5;
    if (isTurning) this.#turn();
    else this.#glideHome();
  }

  /** Ends whatever moves. */
  dispose() {
    this.#place(0);
  }

  get #offset() {
    return this.#from * (1 - (this.#glide?.effect?.getComputedTiming().progress ?? 0));
  }

  get #width() {
    return this.#strip?.clientWidth || innerWidth;
  }

  #getIndex(id = '') {
    return this.#ids.indexOf(id);
  }

  /** The other page is the one in front from now on, and glides there. */
  #turn() {
    if (!this.#other || !this.#frontId) return;
    const { id, place } = this.#other;
    this.#other = { id: this.#frontId, place: place === 1 ? -1 : 1 };
    this.#frontId = id;
    this.#place(this.#from + place);
    this.#glideHome();
    this.onTurn(id);
  }

  #glideHome() {
    const isCalm = matchMedia('(prefers-reduced-motion: reduce)').matches;
    if (!this.#strip || isCalm) {
      this.#rest();
      return;
    }
    const transform = [toTransform(this.#from), toTransform(0)];
    const animation = this.#strip.animate({ transform }, glide);
    this.#glide = animation;
    animation.onfinish = () => this.#rest();
    const tell = () => {
      if (this.#glide !== animation) return;
      this.notify();
      requestAnimationFrame(tell);
    };
    tell();
  }

  #rest() {
    this.#other = undefined;
    this.#place(0);
    this.notify();
  }

  #place(offset: number) {
    this.#glide?.cancel();
    this.#glide = undefined;
    this.#from = offset;
    if (this.#strip) this.#strip.style.transform = offset ? toTransform(offset) : '';
  }
}

const toTransform = (offset: number) => `translateX(${offset * 100}%)`;
