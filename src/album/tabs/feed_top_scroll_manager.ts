import { ChangeNotifier } from '../../platform/change_notifier';

/** 1: the album's header is all in sight; 2: it has just gone. */
type HeaderCode = 1 | 2;

/** Tells what lies above the album how far its header is open. */
class FeedTopScrollManager extends ChangeNotifier<{ code: HeaderCode }> {
  #offset = 0;
  #height = 0;

  /** The page in front has scrolled its header, which is `height` pixels high, up by `offset`. */
  onTopScrollOffsetChange(offset: number, height: number) {
    if (offset === this.#offset && height === this.#height) return;
    this.#offset = offset;
    this.#height = height;
    if (offset === 0) this.notify({ code: 1 });
    else if (offset === height) this.notify({ code: 2 });
  }
}

export const feedTopScrollManager = new FeedTopScrollManager();
