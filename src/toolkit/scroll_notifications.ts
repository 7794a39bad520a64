import { ChangeNotifier } from '../platform/change_notifier';

export interface ScrollNotification {
  readonly type: 'start' | 'update' | 'end';
  /** What is being scrolled. It can lie anywhere in the page. */
  readonly scroller: Element;
}

/** How long a scroller rests before its scrolling has ended, where the browser doesn't tell. */
const rest = 120;

/**
 * Tells of all scrolling in the page, whoever scrolls. It listens once somebody wants to know.
 */
class ScrollNotifications {
  readonly #notifier = new ChangeNotifier<ScrollNotification>();
  /** Those that are moving. The timers are for browsers without "scrollend". */
  readonly #moving = new Map<Element, ReturnType<typeof setTimeout> | undefined>();
  #isListening = false;

  /** What is being scrolled now. Whoever asks for the first time hears of what begins after that. */
  get scrollers() {
    this.#listen();
    for (const scroller of this.#moving.keys()) {
      // Browsers don't tell the end of one that has left the page.
      if (!scroller.isConnected) this.#end(scroller);
    }
    return [...this.#moving.keys()];
  }

  subscribe(listener: (event: ScrollNotification) => void) {
    this.#listen();
    return this.#notifier.subscribe(listener);
  }

  #listen() {
    if (this.#isListening) return;
    this.#isListening = true;
    const options = { capture: true, passive: true };
    document.addEventListener('scroll', ({ target }) => this.#update(getScroller(target)), options);
    document.addEventListener('scrollend', ({ target }) => this.#end(getScroller(target)), options);
  }

  #update(scroller: Element) {
    if (!this.#moving.has(scroller)) {
      this.#moving.set(scroller, undefined);
      this.#notifier.notify({ type: 'start', scroller });
    }
    if (!('onscrollend' in window)) {
      clearTimeout(this.#moving.get(scroller));
      this.#moving.set(
        scroller,
        setTimeout(() => this.#end(scroller), rest),
      );
    }
    this.#notifier.notify({ type: 'update', scroller });
  }

  #end(scroller: Element) {
    if (this.#moving.delete(scroller)) this.#notifier.notify({ type: 'end', scroller });
  }
}

function getScroller(target: EventTarget | null) {
  return target instanceof Element ? target : document.documentElement;
}

export const scrollNotifications = new ScrollNotifications();
