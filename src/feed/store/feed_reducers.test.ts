/*
 * Dispatches actions to a store that has the feed's reducers but no middleware, so no request or
 * cache takes part, and compares the items that result. The cases cover where comments, likes and
 * items end up, including targets that don't exist.
 */
import { expect, test } from 'vitest';
import { Store } from '../../toolkit/store';
import { BaseItem, Comment, MediaInfo } from '../base_item';
import {
  AddCommentAction,
  AddCommentByIdAction,
  DeleteCommentAction,
  InitRequestConfigAction,
  InsertItemsAction,
  UpdateCommentListAction,
  UpdateItemAction,
  UpdateLikeListAction,
} from './feed_actions';
import { feedReducers } from './feed_reducers';
import { initialFeedState } from './feed_state';

/**
 * Shared by the tests below, so a reducer that changed it in place would spoil the cases after it.
 */
const item = BaseItem.fromJson({
  id: '1',
  comments: [{ comment_id: 'a' }, { comment_id: 'b' }],
  interactives: [{ type: 'comment' }],
});
const fresh = Comment.of({ commentId: 'new' });

const createStore = () => new Store({ ...initialFeedState, items: [item] }, feedReducers);

// Comment "a" is at index 0: direction "0" inserts there, "1" inserts at index 1. An unknown
// comment id puts the new one at the end, and the unknown item "2" leaves everything as it was,
// because the reducer's error is caught.
test.each([
  [new AddCommentAction('1', fresh), 'a b new'],
  [new AddCommentByIdAction('1', fresh, 'a', '0'), 'new a b'],
  [new AddCommentByIdAction('1', fresh, 'a', '1'), 'a new b'],
  [new AddCommentByIdAction('1', fresh, 'gone', '0'), 'a b new'],
  [new DeleteCommentAction('1', 'a'), 'b'],
  [new UpdateCommentListAction('1', [fresh]), 'new'],
  [new AddCommentAction('2', fresh), 'a b'],
])('%o leaves the comments %s', (action, expected) => {
  const store = createStore();
  store.dispatch(action);
  const [changed] = store.state.items;
  expect(changed?.comments?.map((comment) => comment?.commentId).join(' ')).toBe(expected);
  // The change must have gone into a copy: the item that the store began with still has both
  // comments.
  expect(item.comments).toHaveLength(2);
});

test('the first like of an item with other interactions shows', () => {
  const store = createStore();
  store.dispatch(new UpdateLikeListAction('1', [MediaInfo.of({ id: '7' })]));
  const [changed] = store.state.items;
  expect(changed?.interactives?.at(-1)).toMatchObject({ type: 'like', users: [{ id: '7' }] });
});

test.each([
  [{}, '1'],
  [{ autoAdd: true }, '1 2'],
  [{ autoAdd: true, resort: true }, '2 1'],
])('an item that is not in the list is updated with %j', (options, expected) => {
  const store = createStore();
  // Higher ids come first, so "2" can only get ahead of "1" by sorting; without resort it stays at
  // the end, where it was added.
  const compareTo = (a: BaseItem, b: BaseItem) => Number(b.id) - Number(a.id);
  store.dispatch(new InitRequestConfigAction({ compareTo }, 'list'));
  store.dispatch(new UpdateItemAction(BaseItem.of({ id: '2' }), options));
  expect(store.state.items.map(({ id }) => id).join(' ')).toBe(expected);
});

test('an item that comes again leaves its old place before it is put in', () => {
  const items = ['1', '2', '3'].map((id) => BaseItem.of({ id }));
  const config = { deduplication: true };
  const store = new Store({ ...initialFeedState, items, config }, feedReducers);
  // The old "1" goes first, which leaves "2 3"; index 1 of that is between the two. Inserting
  // before removing would give "1 2 3" instead.
  store.dispatch(new InsertItemsAction([BaseItem.of({ id: '1' })], 1));
  expect(store.state.items.map(({ id }) => id).join(' ')).toBe('2 1 3');
});
