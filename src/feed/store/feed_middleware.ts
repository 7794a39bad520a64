/*
 * Runs the requests of one list and keeps its cache in step, around the reducers that compute the
 * state. An action first has to pass the guard for closed lists; its interceptor then acts before
 * or after next(), depending on which state it needs to see. Fetches go through load(), which
 * takes the outcome from fetchNew() or loadMore() and reports it with ChangeLoadingStateAction.
 * They share one LatestRun, which cleaning or closing the list ends, and an aborted request no
 * longer reports an outcome.
 */
import { LatestRun } from '../../toolkit/latest_run';
import { intercept, type Middleware, type Store } from '../../toolkit/store';
import type { BaseItem } from '../base_item';
import { deletedIds } from '../deleted_ids';
import { requestPage } from '../feed_request';
import { FeedsDB } from '../feeds_db';
import { logFailure } from '../log_failure';
import type { RequestConfig } from '../request_config';
import {
  AddItemsAction,
  ChangeLoadingStateAction,
  CleanCacheAction,
  CloseAction,
  DeleteItemAction,
  FetchNewAction,
  InitDataAction,
  InitItems,
  LoadAction,
  LoadMoreAction,
  OutdateAction,
  RemoveIdsAction,
  SaveLocalDataAction,
  ScrollAction,
  UpdateRefreshCustomParametersAction,
} from './feed_actions';
import type { FeedState, LoadingState } from './feed_state';

type FeedStore = Store<FeedState>;

/** What the actions of one list do besides computing its state: requests, and its cache. */
export function buildMiddleware(): Middleware<FeedState>[] {
  const requests = new LatestRun();

  /** Sees a request through, and then the fetch that was asked for meanwhile. */
  async function load(store: FeedStore, takePage: (signal: AbortSignal) => Promise<LoadingState>) {
    const signal = requests.start();
    // Stands when takePage() throws, so a failed request still ends with an outcome and the list
    // doesn't stay at 'loading'.
    let outcome: LoadingState = 'error';
    try {
      outcome = await takePage(signal);
    } catch (error) {
      if (!signal.aborted) logFailure(error);
    }
    // Whoever ended the request has settled the state, as CleanCacheAction does with 'idle'. An
    // outcome from here would overwrite that.
    if (signal.aborted) return;
    // Has to come before the waiting fetch: while loadingState is still 'loading', FetchNewAction
    // would only be put into nextFetch again and start no request.
    store.dispatch(new ChangeLoadingStateAction(outcome));
    const { nextFetch } = store.state;
    if (nextFetch) store.dispatch(new FetchNewAction(nextFetch));
  }

  return [
    (store, action, next) => {
      if (!store.state.isClosed) next(action);
    },

    intercept(InitDataAction, async (store, action, next) => {
      const { config, listId, isReady } = store.state;
      if (config.initLocalData && !isReady) {
        const items = await FeedsDB.findBaseItemsById(listId);
        if (items.length) store.dispatch(new InitItems(items));
      }
      const [first] = store.state.items;
      // Without cached items the fetch is the first load. With them the list already has something
      // to show, and only their age decides about a fetch.
      const isInit = !config.initLocalData || !first;
      if (isInit || isOld(first, config)) {
        store.dispatch(new FetchNewAction({ auto: true, isInit }));
      }
      // Passed on last, so that isReady turns true only once the cache has been read and a fetch
      // that is needed has begun.
      next(action);
    }),

    intercept(FetchNewAction, (store, action, next) => {
      // Read before next(), because the reducer itself sets 'loading' and each fetch would then
      // look like a second one. During a request the reducer keeps the fetch in nextFetch, and
      // load() dispatches it at the end.
      const isBusy = store.state.loadingState === 'loading';
      next(action);
      if (!isBusy) load(store, (signal) => fetchNew(store, action, signal));
    }),

    intercept(LoadMoreAction, (store, action, next) => {
      // Dropped rather than kept for later, unlike a fetch of the newest items.
      if (store.state.loadingState === 'loading') return;
      next(action);
      load(store, (signal) => loadMore(store, signal));
    }),

    intercept(OutdateAction, (store, action, next) => {
      const { items } = store.state;
      next(action);
      // If the first item has no recoTime, outdateItems() gives back the same list, and there is
      // nothing new to write.
      if (store.state.items !== items) save(store);
      if (store.state.isAtTop) store.dispatch(new FetchNewAction({ auto: true }));
    }),

    intercept(ScrollAction, (store, action, next) => {
      if (action.isAtTop === store.state.isAtTop) return;
      next(action);
      if (action.isAtTop && store.state.isOutdated) {
        store.dispatch(new FetchNewAction({ auto: true }));
      }
    }),

    // There may be older items below the last one that the list had.
    intercept(DeleteItemAction, (store, action, next) => {
      const { items } = store.state;
      next(action);
      if (items.length && !store.state.items.length) {
        store.dispatch(new FetchNewAction({ auto: true, isInit: true }));
      }
    }),

    intercept(SaveLocalDataAction, (store) => {
      save(store);
    }),

    intercept(CleanCacheAction, (store, action, next) => {
      // A page still under way would otherwise fill the emptied list again.
      requests.end();
      next(action);
      FeedsDB.deleteAllById(store.state.listId);
    }),

    intercept(CloseAction, (_store, action, next) => {
      requests.end();
      next(action);
    }),
  ];
}

/** Takes in the newest page, which replaces the list. */
async function fetchNew(
  store: FeedStore,
  { auto, isInit }: FetchNewAction,
  signal: AbortSignal,
): Promise<LoadingState> {
  const { config, refreshCustomParameters } = store.state;
  const page = await requestPage(
    addParameters(config, refreshCustomParameters),
    'down',
    auto,
    signal,
  );
  signal.throwIfAborted();

  const before = store.state.items;
  // The ids are noted before isThere() filters the page, so an item that the page both brings and
  // names as removed stays out. RemoveIdsAction takes them from the items on show, which
  // AddItemsAction leaves in place for a reader further down.
  for (const id of page.removeIds) deletedIds.add(id);
  store.dispatch(new RemoveIdsAction(page.removeIds));
  const { items, tops = [] } = page;
  store.dispatch(new LoadAction([...items, ...tops], page.recoId));
  store.dispatch(new AddItemsAction([...tops, ...items].filter(isThere), true));
  tell(() => config.requestCompletedCallback?.(auto, true, true, items, page.tops));
  if (!isInit) tell(() => store.state.refreshCompletedCallback?.());
  // Others that have been set meanwhile are yet to be sent.
  if (refreshCustomParameters && store.state.refreshCustomParameters === refreshCustomParameters) {
    store.dispatch(new UpdateRefreshCustomParametersAction());
  }
  // A reader further down keeps the old items, but without their recoTime. Saving them that way
  // makes the cache count as old when it is next read.
  if (store.state.items !== before) await save(store);
  return 'loaded';
}

/** Adds the items below the last one. */
async function loadMore(store: FeedStore, signal: AbortSignal): Promise<LoadingState> {
  const { config, items: shown } = store.state;
  const last = shown.at(-1);
  const page = await requestPage(
    addParameters(config, last && { rank: last.rank, include_rank: '0' }),
    'up',
    false,
    signal,
  );
  signal.throwIfAborted();

  const { items, recoId } = page;
  // Taken before the page goes in, as the file holds only the first localCacheCount items. With a
  // count of 10, a list of 8 has two places left to fill, so the file is written; with 10 shown, a
  // page added at the end changes nothing in it.
  const isInFile = store.state.items.length < store.state.localCacheCount;
  store.dispatch(new LoadAction(items, recoId));
  tell(() => config.requestCompletedCallback?.(false, false, true, items, undefined));
  store.dispatch(new AddItemsAction(items.filter(isThere), false));
  if (isInFile && items.length) await save(store);
  // Judged by the page as it came: one with nothing but deleted items adds none, yet older ones
  // may follow it.
  return items.length ? 'loaded' : 'noMore';
}

function save({ state: { listId, items, localCacheCount } }: FeedStore) {
  return FeedsDB.saveToLocalData(listId, items.slice(0, localCacheCount));
}

function isOld({ recoTime = 0 }: BaseItem, { localDataTimeLimit = 72 }: RequestConfig) {
  // Milliseconds become hours: an age of 73 hours is over the limit of 72, exactly 72 is not. An
  // item without recoTime counts as from 1970, which is how outdated items come to be fetched
  // anew.
  return (Date.now() - recoTime) / 3_600_000 > localDataTimeLimit;
}

function isThere({ id = '' }: BaseItem) {
  return !deletedIds.has(id);
}

function addParameters(config: RequestConfig, parameters?: Record<string, unknown>): RequestConfig {
  if (!parameters) return config;
  // The added parameters win over configured ones of the same name. The list's own config stays as
  // it is, so they hold for this request only.
  return { ...config, customParameters: { ...config.customParameters, ...parameters } };
}

/** Calls the list's page, whose failure doesn't hold the list up. */
function tell(callback: () => void) {
  try {
    callback();
  } catch (error) {
    reportError(error);
  }
}
