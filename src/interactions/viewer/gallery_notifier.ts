import { ChangeNotifier } from '../../platform/change_notifier';

/** What the full-screen viewer tells the videos of the app. */
export const GalleryEvent = {
  /** Another page is in sight. */
  pageChange: 0,
  /** The viewer has come in. */
  pushed: 1,
  show: 2,
  exit: 3,
} as const;

interface GalleryChange {
  readonly code: (typeof GalleryEvent)[keyof typeof GalleryEvent];
}

/** Tells when the viewer opens, has opened, changes its page, and closes. */
class GalleryNotifier extends ChangeNotifier<GalleryChange> {
  #isOpen = false;
  #hasEntered = false;
  #currentIndex = 0;
  #bottomBarHeight = 0;

  get isOpen() {
    return this.#isOpen;
  }

  /** Whether the viewer that was opened last has come in. */
  get hasEntered() {
    return this.#hasEntered;
  }

  /** The place of the page in sight. */
  get currentIndex() {
    return this.#currentIndex;
  }

  /** The height of the viewer's own bar, above which videos keep their buttons. */
  get bottomBarHeight() {
    return this.#bottomBarHeight;
  }

  onPageChange(index: number, bottomBarHeight: number) {
    this.#currentIndex = index;
    this.#bottomBarHeight = bottomBarHeight;
    this.notify({ code: GalleryEvent.pageChange });
  }

  onPageDidPuash(bottomBarHeight: number) {
    this.#hasEntered = true;
    this.#bottomBarHeight = bottomBarHeight;
    this.notify({ code: GalleryEvent.pushed });
  }

  /** The viewer opens at that page. */
  onBigImgShow(index: number) {
    this.#isOpen = true;
    this.#hasEntered = false;
    this.#currentIndex = index;
    this.notify({ code: GalleryEvent.show });
  }

  onBigImgExit() {
    this.#isOpen = false;
    this.notify({ code: GalleryEvent.exit });
  }
}

export const galleryNotifier = new GalleryNotifier();
