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

/** Tells when the viewer opens, has opened, changes its page, and closes. */
export class GalleryNotifier extends ChangeNotifier {
  /** What has been told last under each name. */
  readonly #data: Record<string, unknown> = {};
  #isOpen = false;

  get isOpen() {
    return this.#isOpen;
  }

  onPageChange(index: number, bottomBarHeight: number) {
    this.#tell(GalleryEvent.pageChange, { index, bottom_bar_height: bottomBarHeight });
  }

  onPageDidPuash(bottomBarHeight: number) {
    this.#tell(GalleryEvent.pushed, { bottom_bar_height: bottomBarHeight });
  }

  onBigImgShow() {
    this.#isOpen = true;
    this.#tell(GalleryEvent.show);
  }

  onBigImgExit() {
    this.#isOpen = false;
    this.#tell(GalleryEvent.exit);
  }

  #tell(code: number, news = {}) {
    this.notify({ code, data: Object.assign(this.#data, news) });
  }
}

export const galleryNotifier = new GalleryNotifier();
