/*
 * Turns a request for an article into state: the middleware fetches the item and dispatches the
 * outcome, and the reducers write it down. Loading ends as 'loaded' or 'fail'.
 */
import type { BaseItem } from '../feed/base_item';
import { setting } from '../platform/setting';
import { UserTrack } from '../telemetry/user_track';
import { intercept, type Middleware, type Reducer, reduce, Store } from '../toolkit/store';
import { FeedItemService } from './feed_item_service';

export interface ArticleState {
  readonly status: 'loading' | 'loaded' | 'fail';
  /** There is none until it is loaded. */
  readonly item?: BaseItem;
}

export class ArticleLoadAction {
  constructor(readonly id: string) {}
}

export class ArticleLoadedAction {
  constructor(readonly item: BaseItem) {}
}

export class ArticleLoadFailAction {}

/** Shared by all articles. */
let userTrack: UserTrack | undefined;

const reducers: Reducer<ArticleState>[] = [
  reduce(ArticleLoadedAction, (state, { item }) => ({ ...state, status: 'loaded', item })),
  reduce(ArticleLoadFailAction, (state) => ({ ...state, status: 'fail' })),
];

const middleware: Middleware<ArticleState>[] = [
  intercept(ArticleLoadAction, async (store, action, next) => {
    // The dispatch stands inside the try, so an error thrown while the loaded article is being
    // handled leads to 'fail' too.
    try {
      store.dispatch(new ArticleLoadedAction(await FeedItemService.getFeedItem(action.id)));
    } catch (error) {
      console.info(error);
      store.dispatch(new ArticleLoadFailAction());
    }
    next(action);
  }),
  intercept(ArticleLoadedAction, (_store, action, next) => {
    // Created with the first loaded article and reused for later ones. The common parameters are
    // set before launch so that it carries them, and neither call holds up the article.
    userTrack ??= new UserTrack(setting('VITE_ARTICLES_POSITION_CODE'));
    void userTrack.setCommon({ ev_ct: 'strema', is_flarn: '1' });
    void userTrack.launch();
    next(action);
  }),
];

export const createArticleStore = () =>
  new Store<ArticleState>({ status: 'loading' }, reducers, middleware);
