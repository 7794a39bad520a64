import { ChangeNotifier } from '../../platform/change_notifier';

/** What a page asks of a list: its next items, or to load anew. */
export type ExtendListEvent = 'load' | 'refresh';

/** Where a list stands that loads page by page. */
export type ExtendListStatus =
  'idle' | 'initLoading' | 'initLoadFail' | 'loading' | 'loaded' | 'loadFail' | 'noMore' | 'empty';

/** Between a page and the list in it: requests go to the list, its status and items come back. */
export class ExtendListController<Item> extends ChangeNotifier<void> {
  /** The list sets both, and notifies. */
  status: ExtendListStatus | undefined;
  items: readonly Item[] | undefined;
  readonly #requests = new ChangeNotifier<ExtendListEvent>();

  /** Hears each request until the returned function is called. */
  readonly on = this.#requests.subscribe;

  requestLoad() {
    this.#requests.notify('load');
  }

  requestRefresh() {
    this.#requests.notify('refresh');
  }
}
