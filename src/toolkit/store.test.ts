/*
 * Drives a `Store` through its three stages: middleware in order, then reducers, then subscribers
 * if the state is a different one. Small action classes stand for what a page would dispatch, and
 * their inheritance matters because actions are matched with `instanceof`.
 */
import { expect, test } from 'vitest';
import { intercept, reduce, Store } from './store';

class Add {
  constructor(readonly amount: number) {}
}
class AddTwice extends Add {}
class Load {}

const adding = [
  reduce(Add, (state: number, { amount }) => state + amount),
  reduce(AddTwice, (state: number, { amount }) => state + amount),
];

test('each reducer takes the actions of its class, on the state that the one before gave', () => {
  const store = new Store(1, adding);
  store.dispatch(new Add(2));
  expect(store.state).toBe(3);
  // An `AddTwice` is an `Add` too, so both reducers take it: 3 + 5 + 5 = 13.
  store.dispatch(new AddTwice(5));
  expect(store.state).toBe(13);
});

test('subscribers hear new states only, and may dispatch', () => {
  const store = new Store(0, adding);
  const heard: number[] = [];
  store.subscribe(() => {
    heard.push(store.state);
    // Dispatches from within the notification. The push comes first, so the nested rounds are
    // heard in order.
    if (store.state < 3) store.dispatch(new Add(1));
  });

  // Neither this nor `Add(0)` yields another state, so nobody is notified.
  store.dispatch(new Load());
  store.dispatch(new Add(0));
  store.dispatch(new Add(1));

  expect(heard).toEqual([1, 2, 3]);
});

test('middleware sees its actions first, in order, and may hold one back or send others', () => {
  const seen: string[] = [];
  let release = () => {};
  const store = new Store(0, adding, [
    intercept(Add, (_store, action, next) => {
      seen.push('first');
      // Keeps `next` for later. Calling it goes on with the second middleware, not with the first
      // again, and carries `Add(10)` in place of `Add(1)`.
      release = () => next(new Add(action.amount * 10));
    }),
    intercept(Add, (_store, action, next) => {
      seen.push('second');
      next(action);
    }),
    intercept(Load, (store) => store.dispatch(new Add(1))),
  ]);

  store.dispatch(new Load());
  expect(store.state).toBe(0);
  expect(seen).toEqual(['first']);

  release();
  expect(store.state).toBe(10);
  expect(seen).toEqual(['first', 'second']);
});
