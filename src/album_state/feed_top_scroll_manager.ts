import { ChangeNotifier } from '../platform/change_notifier';

/** What happens to the album's header. */
export const FeedTopScrollEvent = {
  /** It is all in sight. */
  entireExpanded: 1,
  /** It has just gone. */
  entireScaled: 2,
} as const;

interface FeedTopScroll {
  readonly code: (typeof FeedTopScrollEvent)[keyof typeof FeedTopScrollEvent];
}

/** Tells what lies above the album how far its header is open. */
class FeedTopScrollManager extends ChangeNotifier<FeedTopScroll> {
  #offset = 0;
  #height = 0;

  /** The page in front has scrolled its header, which is `height` pixels high, up by `offset`. */
  onTopScrollOffsetChange(offset: number, height: number) {
    if (offset === this.#offset && height === this.#height) return;
    this.#offset = offset;
    this.#height = height;
    if (offset === 0) this.notify({ code: FeedTopScrollEvent.entireExpanded });
    else if (offset === height) this.notify({ code: FeedTopScrollEvent.entireScaled });
  }
}

export const feedTopScrollManager = new FeedTopScrollManager();
