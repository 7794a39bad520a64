import { ChangeNotifier } from '../../platform/change_notifier';

/** Where a list's refresh stands. At "canRefresh" the list only has to be let go. */
export type RefreshStatus = 'idle' | 'canRefresh' | 'refreshing' | 'completed';

/** Where the loading at a list's end stands. */
export type LoadStatus = 'idle' | 'loading' | 'failed' | 'noMore';

/** Between a page and its list: the page refreshes the list, and tells how refreshes and loads end. */
export class RefreshController extends ChangeNotifier<void> {
  #headerStatus: RefreshStatus = 'idle';
  #footerStatus: LoadStatus = 'idle';
  readonly #requests = new ChangeNotifier<boolean>();

  /** The list hears each request to refresh, and whether it shall move. */
  readonly onRequest = this.#requests.subscribe;

  get headerStatus() {
    return this.#headerStatus;
  }

  get footerStatus() {
    return this.#footerStatus;
  }

  /** Refreshes as a pull does, unless a refresh runs. The list shows its header if it may move. */
  requestRefresh({ needMove = true } = {}) {
    this.#requests.notify(needMove);
  }

  /** The list is new, so there may be more at its end, too. */
  refreshCompleted() {
    if (this.#headerStatus === 'refreshing') this.changeHeader('completed');
    this.changeFooter('idle');
  }

  loadComplete() {
    this.changeFooter('idle');
  }

  loadFailed() {
    this.changeFooter('failed');
  }

  loadNoData() {
    this.changeFooter('noMore');
  }

  /** For the list itself. */
  changeHeader(status: RefreshStatus) {
    if (status === this.#headerStatus) return;
    this.#headerStatus = status;
    this.notify();
  }

  /** For the list itself. */
  changeFooter(status: LoadStatus) {
    if (status === this.#footerStatus) return;
    this.#footerStatus = status;
    this.notify();
  }
}
