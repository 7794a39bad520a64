import { addListener, callListeners } from '../../platform/listeners';
import type { RefreshController } from '../../toolkit/pull_to_refresh/refresh_controller';
import type { Store } from '../../toolkit/store';
import type { BaseItem, Comment, MediaInfo } from '../base_item';
import {
  AddCommentAction,
  AddCommentByIdAction,
  CleanCacheAction,
  DeleteCommentAction,
  DeleteItemAction,
  FetchNewAction,
  FinishReadTimeAction,
  InitDataAction,
  InsertItemsAction,
  LoadMoreAction,
  OutdateAction,
  SaveLocalDataAction,
  StartReadTimeAction,
  UpdateCommentListAction,
  UpdateItemAction,
  UpdateLikeListAction,
  UpdateRefreshCustomParametersAction,
} from '../store/feed_actions';
import type { FeedState } from '../store/feed_state';
import type { AppearChangeType, CardController } from './card_controller';

/** What a page wants of its list. */
export type FeedCommand = (list: {
  readonly store: Store<FeedState>;
  readonly refreshController: RefreshController;
  readonly cardController: CardController;
}) => void;

/** Why a page's cards come into sight or leave it without being scrolled. */
type PageChangeType = Extract<AppearChangeType, 'RouteChange' | 'TabChange'>;

interface SaveOptions {
  /** Whether the cache is to know of it, too. */
  needSave?: boolean;
}

/** A page's way to its list. Commands are lost while there is no list. */
export class FeedController {
  readonly #lists: ((command: FeedCommand) => void)[] = [];

  /** A list takes the commands until it calls the returned function. */
  attach(list: (command: FeedCommand) => void) {
    return addListener(this.#lists, list);
  }

  get isAttach() {
    return this.#lists.length > 0;
  }

  insertCard(items: readonly BaseItem[], index = 0, options?: SaveOptions) {
    this.#change(new InsertItemsAction(items, index), options);
  }

  deleteCard(id: string, options?: SaveOptions) {
    this.#change(new DeleteItemAction(id), options);
  }

  updateCard(item: BaseItem, options: SaveOptions & { resort?: boolean; autoAdd?: boolean } = {}) {
    this.#change(new UpdateItemAction(item, options), options);
  }

  updateCommentList(itemId: string, commentList: Comment[], options?: SaveOptions) {
    this.#change(new UpdateCommentListAction(itemId, commentList), options);
  }

  updateLikeList(itemId: string, likeList: MediaInfo[], options?: SaveOptions) {
    this.#change(new UpdateLikeListAction(itemId, likeList), options);
  }

  addComment(itemId: string, comment: Comment) {
    this.#change(new AddCommentAction(itemId, comment));
  }

  /** Adds a comment beside the one with the id: before it with the direction "0", otherwise after it. */
  addCommentById(itemId: string, comment: Comment, cid: string, direction?: string) {
    this.#change(new AddCommentByIdAction(itemId, comment, cid, direction));
  }

  deleteComment(itemId: string, cid: string) {
    this.#change(new DeleteCommentAction(itemId, cid));
  }

  /** The page is on stage again. */
  appear(type: PageChangeType) {
    this.#send(({ store, cardController }) => {
      cardController.appear(type);
      if (type === 'RouteChange') store.dispatch(new FinishReadTimeAction());
    });
  }

  /** The page is covered by another, whose time counts as reading, or its tab is left. */
  disappear(type: PageChangeType) {
    this.#send(({ store, cardController }) => {
      cardController.disappear(type);
      if (type === 'RouteChange') store.dispatch(new StartReadTimeAction());
    });
  }

  /** Refreshes as a pull does. */
  refresh({ needAnimate = true } = {}) {
    this.#send(({ store, refreshController }) => {
      // The running refresh may bring what was there before.
      if (refreshController.headerStatus === 'refreshing') store.dispatch(new FetchNewAction());
      else refreshController.requestRefresh({ needMove: needAnimate });
    });
  }

  /** Fetches with parameters that are sent this time only. */
  refreshByCustomParameters(
    customParameters: Readonly<Record<string, string>>,
    { auto = false } = {},
  ) {
    this.#send(({ store }) => {
      store.dispatch(new UpdateRefreshCustomParametersAction(customParameters));
      store.dispatch(new FetchNewAction({ auto }));
    });
  }

  /** There is something new: what the list is just loading may be older, and an empty one has no place for it. */
  catchUp() {
    this.#send(({ store }) => {
      const { items, loadingState } = store.state;
      if (loadingState === 'loading' || !items.length) {
        store.dispatch(new FetchNewAction({ auto: true }));
      }
    });
  }

  /** The server has newer items. They come as soon as somebody is at the list's top. */
  outdate() {
    this.#send(({ store }) => store.dispatch(new OutdateAction()));
  }

  loadmore() {
    this.#send(({ store }) => store.dispatch(new LoadMoreAction()));
  }

  /** Empties the list and its cache. */
  clean() {
    this.#send(({ store }) => store.dispatch(new CleanCacheAction()));
  }

  /** Loads the list anew, as after an error. What it shows stays meanwhile, unless its cache goes. */
  init({ needCleanCache = false } = {}) {
    this.#send(({ store }) => {
      if (needCleanCache) store.dispatch(new CleanCacheAction());
      store.dispatch(new InitDataAction());
    });
  }

  getItems(callBack: (items: readonly BaseItem[]) => void) {
    this.#send(({ store }) => callBack(store.state.items));
  }

  getItemsCount(callBack: (count: number) => void) {
    this.getItems((items) => callBack(items.length));
  }

  getTopItem(callBack: (item: BaseItem | undefined) => void) {
    this.getItems(([item]) => callBack(item));
  }

  #change(action: object, { needSave = false }: SaveOptions = {}) {
    this.#send(({ store }) => {
      store.dispatch(action);
      if (needSave) store.dispatch(new SaveLocalDataAction());
    });
  }

  #send(command: FeedCommand) {
    callListeners(this.#lists, command);
  }
}
