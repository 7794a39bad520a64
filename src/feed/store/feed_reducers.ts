/*
 * Computes the next state of a list from each action, without changing the old state or its items.
 * The reducers share a few helpers: insert() and sort() keep the order, remove() takes items out,
 * and changeItem() swaps one item for a changed copy. A helper may throw on a place or an item
 * that doesn't exist; keepStateOnFailure() wraps each reducer, logs the error and leaves the state
 * as it was. Whether items is still the same array matters outside, since the store's subscriber
 * and the middleware compare it to notice changes.
 */
import { type Reducer, reduce } from '../../toolkit/store';
import type { BaseItem, Comment } from '../base_item';
import { logFailure } from '../log_failure';
import { outdateItems } from '../outdate_items';
import {
  AddCommentAction,
  AddCommentByIdAction,
  AddItemsAction,
  ChangeLoadingStateAction,
  CleanCacheAction,
  CloseAction,
  DeleteCommentAction,
  DeleteItemAction,
  FetchNewAction,
  InitDataAction,
  InitItems,
  InitRequestConfigAction,
  InsertItemsAction,
  LoadMoreAction,
  OutdateAction,
  RemoveIdsAction,
  ScrollAction,
  UpdateCommentListAction,
  UpdateItemAction,
  UpdateLikeListAction,
  UpdateRefreshCustomParametersAction,
} from './feed_actions';
import type { FeedState } from './feed_state';

type Items = readonly BaseItem[];

/** What each action makes of a list's state. */
const reducers: Reducer<FeedState>[] = [
  // The list's life
  reduce(InitRequestConfigAction, (state, action) => ({
    ...state,
    config: action.requestConfig,
    listId: action.listId,
    localCacheCount: action.localCacheCount,
    refreshCompletedCallback: action.refreshCompletedCallback,
  })),
  reduce(InitItems, (state, { items }) => ({
    ...state,
    items: sort(state, items),
    initState: 'loaded',
  })),
  reduce(InitDataAction, (state) => ({ ...state, isReady: true })),
  reduce(ScrollAction, (state, { isAtTop }) => ({ ...state, isAtTop })),
  reduce(CloseAction, (state) => ({ ...state, isClosed: true })),

  // Requests
  reduce(FetchNewAction, (state, { auto, isInit }) => {
    const { items, loadingState, nextFetch } = state;
    // Only an empty list goes back to 'loading'; one with items keeps showing them.
    const initState = isInit && !items.length ? 'loading' : state.initState;
    if (loadingState !== 'loading') {
      return { ...state, initState, loadingState: 'loading', nextFetch: undefined };
    }
    // Several fetches that wait become one. The last one decides auto, but isInit stays once set:
    // a first load followed by a pull waits as auto false and isInit true, so its outcome still
    // counts as that of the first load.
    const next = { auto, isInit: isInit || Boolean(nextFetch?.isInit) };
    return { ...state, initState, nextFetch: next };
  }),
  reduce(OutdateAction, outdate),
  reduce(LoadMoreAction, (state) => ({ ...state, loadingState: 'loading' })),
  reduce(UpdateRefreshCustomParametersAction, (state, { customParameters }) => ({
    ...state,
    refreshCustomParameters: customParameters,
  })),
  reduce(ChangeLoadingStateAction, (state, { loadingState }) => ({
    ...state,
    loadingState,
    initState:
      loadingState === 'error' && state.initState === 'loading' ? 'error' : state.initState,
  })),

  // Items
  reduce(AddItemsAction, (state, { items, isRefresh }) => {
    // Older items go to the end, though compareTo, if the list has one, may then move them.
    if (!isRefresh) return { ...state, items: insert(state, items, state.items.length) };
    // Whoever reads further down keeps the place.
    if (!state.isAtTop && state.items.length) return outdate(state);
    // The page replaces the list and isn't merged with it: items that it lacks are gone, and a
    // page without items makes the list 'empty'.
    return {
      ...state,
      items: sort(state, items),
      initState: items.length ? 'loaded' : 'empty',
      isOutdated: false,
    };
  }),
  reduce(InsertItemsAction, (state, { insertItems, index }) => ({
    ...state,
    items: insert(state, insertItems, index),
  })),
  reduce(DeleteItemAction, (state, { deleteId }) => remove(state, new Set([deleteId]))),
  reduce(RemoveIdsAction, (state, { removeIds }) => remove(state, new Set(removeIds))),
  reduce(CleanCacheAction, (state) => ({
    ...state,
    items: [],
    initState: 'empty',
    loadingState: 'idle',
    nextFetch: undefined,
    isOutdated: false,
  })),
  reduce(UpdateItemAction, (state, { updateItem, resort, autoAdd }) => {
    // The list takes a clone, so it doesn't share the item object with whoever dispatched the
    // action.
    const item = updateItem.clone();
    const index = state.items.findIndex(({ id }) => id === item.id);
    if (index < 0 && !autoAdd) return state;
    // An item that is new to the list goes to the end, a known one keeps its index. Only resort
    // lets compareTo move it, so a change of its sort value doesn't make it jump otherwise.
    const items = index < 0 ? [...state.items, item] : state.items.with(index, item);
    return { ...state, items: resort ? sort(state, items) : items };
  }),

  // Likes and comments
  reduce(UpdateLikeListAction, (state, { itemId, likeList }) =>
    changeItem(state, itemId, (item) => item.insertLikeList(likeList)),
  ),
  reduce(UpdateCommentListAction, (state, { itemId, commentList }) =>
    changeComments(state, itemId, () => commentList),
  ),
  reduce(AddCommentAction, (state, { itemId, comment }) =>
    changeComments(state, itemId, (comments) => [...comments, comment]),
  ),
  reduce(AddCommentByIdAction, (state, { itemId, comment, cid, direction }) =>
    changeComments(state, itemId, (comments) => {
      const index = findComment(comments, cid);
      if (index < 0) return [...comments, comment];
      // With the comments "a b" and the cid "a", direction "0" inserts at index 0 and gives "new a
      // b"; any other direction, or none, inserts at index 1 and gives "a new b".
      return comments.toSpliced(direction === '0' ? index : index + 1, 0, comment);
    }),
  ),
  reduce(DeleteCommentAction, (state, { itemId, cid }) =>
    changeComments(state, itemId, (comments) => {
      const index = findComment(comments, cid);
      return index < 0 ? comments : comments.toSpliced(index, 1);
    }),
  ),
];

/**
 * What the store gets. An action that fails in a reducer is thereby logged and otherwise has no
 * effect, instead of throwing at whoever dispatched it.
 */
export const feedReducers = reducers.map(keepStateOnFailure);

function keepStateOnFailure(reducer: Reducer<FeedState>): Reducer<FeedState> {
  return (state, action) => {
    try {
      return reducer(state, action);
    } catch (error) {
      logFailure(error);
      return state;
    }
  };
}

function outdate(state: FeedState): FeedState {
  // Without recoTime the items count as old once they are read from the cache, while isOutdated
  // makes the running list fetch when it is back at its top.
  return { ...state, items: outdateItems(state.items), isOutdated: true };
}

function sort({ config }: FeedState, items: Items): Items {
  // Sorts into a new array, because the state's own must not change. Items that compare as equal
  // keep their order.
  return config.compareTo ? items.toSorted(config.compareTo) : items;
}

/** Puts items in, in place of their older copies. */
function insert(state: FeedState, added: Items, index: number): Items {
  const { items, config } = state;
  // Checked against the list as it is on show, before older copies leave it. A place at the very
  // end is allowed.
  if (index < 0 || index > items.length) throw new RangeError(`The list has no place ${index}`);
  const ids = new Set(added.map(({ id }) => id));
  const others = config.deduplication ? items.filter(({ id }) => !ids.has(id)) : items;
  // The index counts in the list without the older copies. If that has become shorter than the
  // index, the items go to its end: of three items one comes again at index 3, two are left, and
  // it lands behind them.
  return sort(state, others.toSpliced(index, 0, ...added));
}

function remove(state: FeedState, ids: Set<string | undefined>): FeedState {
  const items = state.items.filter(({ id }) => !ids.has(id));
  // Returns the same state if no id matched, so that nothing is saved or synced for a removal that
  // changed nothing.
  return items.length < state.items.length ? { ...state, items } : state;
}

/** Changes a copy of an item, which takes its place. */
function changeItem(state: FeedState, itemId: string, change: (item: BaseItem) => void): FeedState {
  const index = state.items.findIndex(({ id }) => id === itemId);
  const item = state.items[index]?.clone();
  // Needed before with(): an index of -1 would there mean the last item, and the change would land
  // on the wrong one.
  if (!item) throw new Error(`The list has no item ${itemId}`);
  change(item);
  return { ...state, items: state.items.with(index, item) };
}

type Comments = (Comment | null)[];

/**
 * Hands over an empty list if the item has no comments yet. The callbacks return a new list
 * instead of adding to the one they get, which may still belong to the item's older copy.
 */
function changeComments(
  state: FeedState,
  itemId: string,
  change: (comments: Comments) => Comments,
) {
  return changeItem(state, itemId, (item) => {
    item.comments = change(item.comments ?? []);
  });
}

function findComment(comments: Comments, cid: string) {
  // Entries can be null; they match no cid but still count towards the index.
  return comments.findIndex((comment) => comment?.commentId === cid);
}
