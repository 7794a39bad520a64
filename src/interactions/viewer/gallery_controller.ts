import { ChangeNotifier } from '../../platform/change_notifier';
import type { Route } from '../../toolkit/navigator/route';
import type { GalleryConfig, GalleryOptions, GalleryViewItem } from './gallery_config';
import { findPhoto } from './photo_provider';

/** An open viewer, for its bars and for whoever has opened it. */
export class GalleryController extends ChangeNotifier<void> {
  #currentIndex: number;
  #total: number;
  /** Grows with each change. */
  revision = 0;
  /** How often the picture in sight has been asked for again. */
  #tries = 0;
  /** Set when the viewer opens. */
  route?: Route;

  constructor(
    initialIndex: number,
    readonly config: GalleryConfig,
    readonly options: GalleryOptions,
  ) {
    super();
    this.#currentIndex = initialIndex;
    this.#total = config.itemCount ?? 0;
  }

  get currentIndex() {
    return this.#currentIndex;
  }

  get total() {
    return this.#total;
  }

  get tries() {
    return this.#tries;
  }

  getItem(index: number): GalleryViewItem {
    const { itemBuilder, galleryItems } = this.config;
    return (itemBuilder ? itemBuilder(index) : galleryItems?.[index]) ?? {};
  }

  override notify() {
    this.revision++;
    super.notify();
  }

  /** For the view, which has brought another page in sight. */
  showPage(index: number) {
    if (index === this.#currentIndex) return;
    this.config.onPageChanged?.(index);
    this.#currentIndex = index;
    this.notify();
  }

  /**
   * Takes the page in sight away, and shows the one after it or, at the end, the one before. Whoever
   * builds the pages has left it out already.
   */
  deleteCurrentImage() {
    const index = this.#currentIndex;
    this.config.galleryItems?.splice(index, 1);
    this.#total--;
    if (index === this.#total && index > 0) this.showPage(index - 1);
    else this.notify();
  }

  retryLoadCurrentImage() {
    findPhoto(this.getItem(this.#currentIndex)).evict();
    this.#tries++;
    this.notify();
  }

  close() {
    this.route?.close();
  }
}
