import { Store } from '../../toolkit/store';
import { FeedsDB } from '../feeds_db';
import { buildMiddleware } from './feed_middleware';
import { feedReducers } from './feed_reducers';
import { type FeedState, initialFeedState } from './feed_state';
import { buildLogMiddleware } from './feed_statistics';

/**
 * The store of one list, which begins with `InitRequestConfigAction` and `InitDataAction`, and ends
 * with `CloseAction`.
 */
export function createFeedStore(): Store<FeedState> {
  const store = new Store(initialFeedState, feedReducers, [
    ...buildMiddleware(),
    ...buildLogMiddleware(),
  ]);
  let { items } = store.state;
  store.subscribe(() => {
    if (store.state.items === items) return;
    items = store.state.items;
    FeedsDB.syncDataFromState(store.state.listId, items);
  });
  return store;
}
