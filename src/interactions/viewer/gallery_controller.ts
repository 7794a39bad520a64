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
  /** Which pages have been deleted, by the places that they had at first. The lowest comes first. */
  #deleted: readonly number[] = [];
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

  /** The place that a page had at first. It tells the page apart when others are deleted. */
  getFirstPlace(index: number) {
    return this.#deleted.reduce((place, deleted) => (deleted <= place ? place + 1 : place), index);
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
   * Shows what whoever builds the pages has changed, also when there are fewer. Once the page in sight
   * has gone, the last one shows.
   */
  update(total: number) {
    this.#total = total;
    const last = Math.max(total - 1, 0);
    if (this.#currentIndex > last) this.showPage(last);
    else this.notify();
  }

  /**
   * Takes the page in sight away, and shows the one after it or, at the end, the one before. Whoever
   * builds the pages has left it out already.
   */
  deleteCurrentImage() {
    const index = this.#currentIndex;
    this.#deleted = [...this.#deleted, this.getFirstPlace(index)].sort((a, b) => a - b);
    this.config.galleryItems?.splice(index, 1);
    this.#total--;
    this.#currentIndex = Math.max(Math.min(index, this.#total - 1), 0);
    if (this.#total > 0) this.config.onPageChanged?.(this.#currentIndex);
    this.notify();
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
