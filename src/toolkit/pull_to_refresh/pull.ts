import type { RefreshController } from './refresh_controller';
import type { RefreshHeader } from './refresh_header';

/** How far a list is pulled that refreshes when it is let go. */
const triggerDistance = 80;

/** What the list's page may change at any time. */
export interface PullSettings {
  readonly header: RefreshHeader;
  readonly maxOverScrollExtent: number;
  readonly onRefresh?: () => void;
}

/** Moves a list's content down from its top and back, and refreshes the list. */
export class Pull {
  /** Where the content lies, or from where to where it springs. */
  #from = 0;
  #to = 0;
  #spring?: Animation;
  #toldStatus;

  constructor(
    readonly scroller: HTMLElement,
    readonly content: HTMLElement,
    readonly controller: RefreshController,
    readonly getSettings: () => PullSettings,
  ) {
    this.#toldStatus = controller.headerStatus;
  }

  get #offset() {
    const progress = this.#spring?.effect?.getComputedTiming().progress ?? 1;
    return this.#from + (this.#to - this.#from) * progress;
  }

  /** Does what the controller says until the returned function is called. */
  connect() {
    const endings = [
      this.controller.subscribe(() => this.#tellStatus()),
      this.controller.onRequest((needMove) => this.#request(needMove)),
    ];
    return () => {
      for (const end of endings) end();
      this.#place(0);
    };
  }

  /** Stops the content if it springs, and tells whether it did. */
  hold() {
    const offset = this.#offset;
    // Its last bit of way is too short to be seen, and mustn't cost a tap.
    if (!this.#spring || offset < 1) return false;
    this.#place(offset);
    return true;
  }

  /** Follows the finger, on its way down less and less. */
  move(distance: number) {
    const { header, maxOverScrollExtent } = this.getSettings();
    const resistance = distance > 0 ? (this.#offset / maxOverScrollExtent) ** 3 : 0;
    const share = 0.6 * (1 - resistance);
    const target = this.#offset + distance * share;
    const offset = Math.min(Math.max(target, 0), maxOverScrollExtent);
    this.#place(offset);
    // The list is back at its top, and the finger goes on upwards.
    if (target < 0) this.scroller.scrollTop -= target / share;
    header.onOffsetChange?.(offset);
    if (this.controller.headerStatus !== 'refreshing') {
      this.controller.changeHeader(offset >= triggerDistance ? 'canRefresh' : 'idle');
    }
  }

  release() {
    if (this.#offset >= triggerDistance) this.#refresh();
    this.settle();
  }

  /** Springs to where the content rests: below the header while it refreshes, else at the top. */
  settle() {
    const { header } = this.getSettings();
    const isRefreshing = this.controller.headerStatus === 'refreshing';
    const rest = isRefreshing ? header.height : 0;
    // What is being read further down stays in its place.
    const { scrollTop } = this.scroller;
    const passed = Math.min(scrollTop, this.#offset - rest);
    if (passed > 0) {
      this.#place(this.#offset - passed);
      this.scroller.scrollTop = scrollTop - passed;
    }
    this.#springTo(rest, () => {
      if (isRefreshing) return;
      this.controller.changeHeader('idle');
      header.resetValue?.();
    });
  }

  #request(needMove: boolean) {
    if (this.controller.headerStatus === 'refreshing') return;
    if (needMove) {
      this.scroller.scrollTop = 0;
      // Whatever grows with the pull is there at once.
      this.getSettings().header.onOffsetChange?.(triggerDistance);
    }
    this.#refresh();
    if (needMove) this.settle();
  }

  async #refresh() {
    if (this.controller.headerStatus === 'refreshing') return;
    this.controller.changeHeader('refreshing');
    try {
      await this.getSettings().header.readyToRefresh?.();
    } finally {
      this.getSettings().onRefresh?.();
    }
  }

  #tellStatus() {
    const { headerStatus } = this.controller;
    if (headerStatus === this.#toldStatus) return;
    this.#toldStatus = headerStatus;
    this.getSettings().header.onModeChange?.(headerStatus);
    if (headerStatus === 'completed') this.#complete();
  }

  async #complete() {
    const { header } = this.getSettings();
    try {
      await header.endRefresh?.();
    } finally {
      setTimeout(() => {
        // It may have been pulled again since.
        if (this.controller.headerStatus === 'completed') this.settle();
      }, header.completeDuration);
    }
  }

  #springTo(offset: number, onArrive: () => void) {
    const from = this.#offset;
    this.#place(offset);
    this.#from = from;
    // What shows above it stays until it is back.
    this.content.toggleAttribute('data-pulled', from > 0 || offset > 0);
    const isCalm = matchMedia('(prefers-reduced-motion: reduce)').matches;
    const spring = this.content.animate(
      { transform: [toTransform(from), toTransform(offset)] },
      { duration: isCalm ? 0 : 300, easing: 'cubic-bezier(0.2, 0.8, 0.2, 1)' },
    );
    this.#spring = spring;
    const tell = () => this.getSettings().header.onOffsetChange?.(this.#offset);
    const follow = () => {
      if (this.#spring !== spring) return;
      tell();
      requestAnimationFrame(follow);
    };
    requestAnimationFrame(follow);
    spring.onfinish = () => {
      this.#place(offset);
      tell();
      onArrive();
    };
  }

  #place(offset: number) {
    this.#spring?.cancel();
    this.#spring = undefined;
    this.#from = offset;
    this.#to = offset;
    this.content.style.transform = offset > 0 ? toTransform(offset) : '';
    this.content.toggleAttribute('data-pulled', offset > 0);
  }
}

const toTransform = (offset: number) => `translateY(${offset}px)`;
