import { feedTopScrollManager } from '../../album_state/feed_top_scroll_manager';
import { ScrollShift } from '../../toolkit/scroll_shift';

/** One of the pages that share the header. */
interface Page {
  readonly scroller: HTMLElement;
  /** The header sticks to the page's top, but leaves this box at the top of the page by no edge. */
  readonly box: HTMLElement;
  /** How much higher than the header the box is: so far down the page the header is open. */
  reach: number;
}

/**
 * The one header of several pages. It lies inside the page in front and scrolls with it, and the pages
 * share how far it is open. While they slide sideways it lies still above them.
 */
export class FeedHeader {
  /** What the header shows is to be put in here. */
  readonly view = document.createElement('div');
  readonly #pages = new Map<string, Page>();
  #front: Page | undefined;
  #height = 0;
  /** How far it is scrolled up. */
  #offset = 0;

  /**
   * `onMove` hears how far the header is scrolled up, at most by its height, and how far the page goes on
   * from there, as far as that matters to what lies above the pages.
   */
  constructor(private readonly onMove: (offset: number, height: number, way: number) => void) {}

  /** Gives the function that lets the page go. */
  addPage(id: string, scroller: HTMLElement, box: HTMLElement) {
    const page = { scroller, box, reach: 0 };
    this.#pages.set(id, page);
    const follow = () => {
      if (page === this.#front) this.#follow(page);
    };
    const shift = (event: Event) => {
      if (!(event instanceof ScrollShift)) return;
      const isOpen = scroller.scrollTop - event.way - page.reach < this.#height;
      if (isOpen) this.#setReach(page, page.reach + event.way);
    };
    scroller.addEventListener('scroll', follow, { passive: true });
    scroller.addEventListener(ScrollShift.type, shift);
    return () => {
      scroller.removeEventListener('scroll', follow);
      scroller.removeEventListener(ScrollShift.type, shift);
      this.#pages.delete(id);
      if (page === this.#front) this.#front = undefined;
    };
  }

  /**
   * Lays the header into the page in front, or above it while another one is in sight. Both pages then
   * show as much of it as the last one did, and go on below it where they were left.
   */
  arrange(ids: readonly (string | undefined)[], height: number, above: HTMLElement | null) {
    // It may have scrolled without having told so yet.
    if (this.#front) this.#follow(this.#front);
    // One that has gone stays gone, however high it is now.
    if (this.#offset && this.#offset === this.#height) this.#offset = height;
    this.#height = height;
    const [front, other] = ids.map((id = '') => this.#pages.get(id));
    for (const page of [front, other]) if (page) this.#adopt(page);
    this.#front = front;
    this.#moveView(other ? above : (front?.box ?? null));
    if (front) this.#follow(front);
  }

  /** Completes when the page in front is at its top, or when the user has stopped it. */
  async scrollToTop() {
    const { scroller } = this.#front ?? {};
    if (!scroller?.scrollTop) return;
    // Nobody can follow more on the way.
    const start = Math.min(scroller.scrollTop, 3 * scroller.clientHeight);
    const clock = new KeyframeEffect(null, null, { duration: 500, easing: 'ease', fill: 'both' });
    new Animation(clock).play();
    const touch = new AbortController();
    const stop = () => touch.abort();
    scroller.addEventListener('pointerdown', stop, touch);
    scroller.addEventListener('wheel', stop, touch);
    for (let progress = 0; progress < 1 && !touch.signal.aborted; ) {
      await new Promise(requestAnimationFrame);
      progress = clock.getComputedTiming().progress ?? 0;
      if (!touch.signal.aborted) scroller.scrollTop = start * (1 - progress);
    }
    stop();
  }

  #follow(page: Page) {
    const { scrollTop } = page.scroller;
    // Once it has gone, it comes back only at the page's top.
    const hasGone = scrollTop >= page.reach + this.#height;
    this.#setReach(page, hasGone ? 0 : Math.min(page.reach, scrollTop));
    this.#offset = this.#getOffset(page);
    const way = Math.min(Math.max(scrollTop - page.reach, 0), 2 * this.#height);
    this.onMove(this.#offset, this.#height, way);
    this.#tellCover(page);
    feedTopScrollManager.onTopScrollOffsetChange(this.#offset, this.#height);
  }

  #adopt(page: Page) {
    const { scroller } = page;
    const depth = scroller.scrollTop - this.#getOffset(page);
    this.#setReach(page, this.#offset < this.#height ? depth : 0);
    const scrollTop = depth + this.#offset;
    if (Math.abs(scrollTop - scroller.scrollTop) >= 1) scroller.scrollTop = scrollTop;
    this.#tellCover(page);
  }

  #getOffset({ scroller, reach }: Page) {
    return Math.min(Math.max(scroller.scrollTop - reach, 0), this.#height);
  }

  #setReach(page: Page, reach: number) {
    page.reach = Math.max(reach, 0);
    page.box.style.height = `${this.#height + page.reach}px`;
  }

  /** What sticks to the top of a page that is scrolled down does so below the header. */
  #tellCover({ scroller, reach }: Page) {
    const cover = reach > 0 ? `${this.#height - this.#offset}px` : '';
    if (scroller.style.getPropertyValue('--cover') !== cover) {
      scroller.style.setProperty('--cover', cover);
    }
  }

  /** What the move would lose in the header is put right. */
  #moveView(parent: HTMLElement | null) {
    const { view } = this;
    if (!parent || view.parentElement === parent) return;
    const focused = view.contains(document.activeElement) && document.activeElement;
    const bar = view.querySelector('[role="tablist"]');
    const { scrollLeft = 0 } = bar ?? {};
    parent.append(view);
    if (bar) bar.scrollLeft = scrollLeft;
    if (focused instanceof HTMLElement) focused.focus({ preventScroll: true });
  }
}
