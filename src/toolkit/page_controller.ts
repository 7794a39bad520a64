import { ChangeNotifier } from '../platform/change_notifier';

/** Which page of a `PageView` is on the screen. Its listeners hear each move to another one. */
export class PageController extends ChangeNotifier<void> {
  #page: number;

  constructor(initialPage = 0) {
    super();
    this.#page = initialPage;
  }

  get page() {
    return this.#page;
  }

  jumpToPage(page: number) {
    if (page === this.#page) return;
    this.#page = page;
    this.notify();
  }
}
