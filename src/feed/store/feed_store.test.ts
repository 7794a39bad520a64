/*
 * Drives a feed store from outside: actions go in, and the checks read its state, the requests
 * that reach a mocked fetch, and the copies kept by FeedsDB and ListFile. Items are told apart by
 * rank, so "9 8" stands for a list of two in that order. The server has to be started before a
 * list is opened, because opening dispatches InitDataAction, which may fetch at once. A request
 * then hangs until the test answers it, which lets a test act while it runs.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { takeErrors } from '../../platform/test_errors';
import { BaseItem } from '../base_item';
import { compareRanks } from '../compare_ranks';
import { deletedIds } from '../deleted_ids';
import { FeedsDB } from '../feeds_db';
import { ListFile } from '../list_file';
import type { RequestConfig } from '../request_config';
import { createFeedStore } from './create_feed_store';
import {
  CleanCacheAction,
  CloseAction,
  DeleteItemAction,
  FetchNewAction,
  InitDataAction,
  InitRequestConfigAction,
  InsertItemsAction,
  LoadMoreAction,
  OutdateAction,
  ScrollAction,
  UpdateRefreshCustomParametersAction,
} from './feed_actions';

const minute = 60_000;

beforeEach(() => {
  // This set is shared by the whole module, and ids follow from ranks: "item 9" deleted in one
  // test would otherwise be missing from the lists of the next.
  deletedIds.clear();
  vi.spyOn(console, 'debug').mockReturnValue();
});

const show = (items: readonly BaseItem[]) => items.map(({ rank }) => rank).join(' ');

/**
 * The id is derived from the rank, so the same rank in two answers means the same item.
 */
const createItem = (rank: string, recoTime = Date.now()) =>
  BaseItem.of({ id: `item ${rank}`, rank, recoTime });

interface TestRequest {
  query: Record<string, string>;
  /** Sends items by their ranks, or fails. */
  answer(ranks?: string[], more?: object): void;
}

/** Requests wait for the test to answer them. */
function startServer() {
  const requests: TestRequest[] = [];
  vi.spyOn(window, 'fetch').mockImplementation(
    (url, options) =>
      new Promise((resolve, reject) => {
        // Like the real fetch, an aborted request rejects. After an answer this has no effect,
        // since a promise settles once.
        options?.signal?.addEventListener('abort', () => reject(new Error('Cancelled')));
        requests.push({
          query: Object.fromEntries((url as URL).searchParams),
          answer(ranks, more) {
            // No ranks at all means a failed request, whereas an empty array is a successful page
            // without items.
            if (!ranks) return reject(new TypeError('No answer'));
            const items = ranks.map((rank) => createItem(rank));
            resolve(Response.json({ items, reco_time: Date.now(), ...more }));
          },
        });
      }),
  );
  return {
    requests,
    async next() {
      // The request may be sent some time after the action, so this polls. Taking it off the queue
      // means that requests.length counts only those no test has picked up yet.
      await expect.poll(() => requests.length).toBeGreaterThan(0);
      return requests.shift() as TestRequest;
    },
  };
}

/**
 * Gives each list without an id of its own a new one, so that it doesn't start with the cache of
 * another test.
 */
let count = 0;

/** Opens a list of its own, with the cache that it has. */
function openList(config: RequestConfig = {}, listId = `list ${count++}`) {
  const store = createFeedStore();
  const requestConfig: RequestConfig = {
    path: '/items',
    interceptorsWrapper: {},
    initLocalData: true,
    localDataTimeLimit: 0.5,
    deduplication: true,
    compareTo: (item, other) => compareRanks(item.rank, other.rank),
    ...config,
  };
  // The config goes in before the load that uses it. With the 2 given here the file keeps the
  // first two items: "3 2" of "3 2 1".
  store.dispatch(new InitRequestConfigAction(requestConfig, listId, 2));
  store.dispatch(new InitDataAction());
  return {
    store,
    listId,
    // A getter, so it shows the state at the time of reading. Destructuring it would freeze the
    // value, which is why tests read list.ranks.
    get ranks() {
      return show(store.state.items);
    },
    /** What the next start shows. */
    readFile: async () => show(await new ListFile(listId).read()),
    /** Waits until no request runs. */
    becomeQuiet: () => expect.poll(() => store.state.loadingState).not.toBe('loading'),
  };
}

/** A list that shows these items, with the server behind it. */
async function openLoadedList(ranks: string[], config?: RequestConfig) {
  // The mock must be in place first, as a list without a cache sends its first request on opening.
  const server = startServer();
  const list = openList(config);
  (await server.next()).answer(ranks);
  await list.becomeQuiet();
  return { server, list };
}

test('a list begins with its cache, in order, and fetches when that is old', async () => {
  const server = startServer();
  // The limit of 0.5 is half an hour, so 29 and 31 minutes lie just on either side of it.
  for (const [listId, age] of Object.entries({ young: 29, old: 31 })) {
    // Stored as 1, 2 but expected as "2 1", which shows that the list sorts what it reads.
    FeedsDB.syncDataFromState(listId, [
      createItem('1', Date.now() - age * minute),
      createItem('2', Date.now() - age * minute),
    ]);
  }

  const young = openList({}, 'young');
  await expect.poll(() => young.store.state.isReady).toBe(true);
  expect([young.ranks, server.requests.length]).toEqual(['2 1', 0]);

  const old = openList({}, 'old');
  const request = await server.next();
  expect([old.ranks, request.query]).toEqual(['2 1', { method: 'down', auto: '1' }]);
  request.answer();
  await old.becomeQuiet();
  // With cached items on show the start counts as loaded, and only loadingState tells of the
  // failure. Without a cache, initState itself becomes "error", as the next test shows.
  expect(old.store.state).toMatchObject({ initState: 'loaded', loadingState: 'error' });
  expect(old.ranks).toBe('2 1');
});

test('a first load that fails can be tried again, and what it brings is kept', async () => {
  const server = startServer();
  const { store, listId, becomeQuiet, readFile } = openList();
  (await server.next()).answer();
  await becomeQuiet();
  expect(store.state.initState).toBe('error');

  store.dispatch(new InitDataAction());
  expect(store.state.initState).toBe('loading');
  (await server.next()).answer(['3', '2', '1']);
  await becomeQuiet();
  expect(store.state.initState).toBe('loaded');
  // Asks for the very same array as in the state, not for an equal copy.
  expect(await FeedsDB.findBaseItemsById(listId)).toBe(store.state.items);
  expect(await readFile()).toBe('3 2');
});

test('the newest page replaces the list, but not under the eyes of a reader', async () => {
  const { server, list } = await openLoadedList(['9', '8', '7']);
  const { store, becomeQuiet } = list;
  // False stands for a reader who has left the top, true for one who is back there.
  store.dispatch(new ScrollAction(false));
  store.dispatch(new FetchNewAction());
  // The new items are held back, but the removals apply at once: "9 8 7" becomes "9 7". The id
  // "item 1" isn't in the list and changes nothing.
  (await server.next()).answer(['12', '11'], { remove_ids: ['item 8', 'item 1'] });
  await becomeQuiet();
  expect([list.ranks, await list.readFile()]).toEqual(['9 7', '9 7']);

  // Whoever opens the list anew doesn't wait until its cache is old.
  const reopened = openList({}, list.listId);
  (await server.next()).answer(['12', '11']);
  await reopened.becomeQuiet();
  expect(reopened.ranks).toBe('12 11');

  // Coming back to the top makes up for the page that was held back.
  store.dispatch(new ScrollAction(true));
  (await server.next()).answer(['12', '11']);
  await becomeQuiet();
  expect(list.ranks).toBe('12 11');
});

test('newer items are fetched at the top only, and nothing that goes wrong hides them for long', async () => {
  const { server, list } = await openLoadedList(['9', '8']);
  const { store, becomeQuiet } = list;
  store.dispatch(new ScrollAction(false));
  // Away from the top this sends nothing; the fetch follows when the reader scrolls up.
  store.dispatch(new OutdateAction());
  expect(store.state.loadingState).toBe('loaded');
  store.dispatch(new ScrollAction(true));
  (await server.next()).answer();
  await becomeQuiet();
  expect(list.ranks).toBe('9 8');

  // The refresh has failed, so the need for it outlives this store: a new one for the same list
  // fetches although its cache is fresh.
  store.dispatch(new CloseAction());
  const reopened = openList({}, list.listId);
  (await server.next()).answer(['10', '9']);
  await reopened.becomeQuiet();
  // The reopened list hasn't left the top, so here the fetch starts without a scroll.
  reopened.store.dispatch(new OutdateAction());
  (await server.next()).answer(['11', '10']);
  await reopened.becomeQuiet();
  expect(reopened.ranks).toBe('11 10');
});

test('older items are asked for below the last one, until there are none', async () => {
  const { server, list } = await openLoadedList(['9']);
  // First a failure, which can be tried again, then a page that repeats the known item "9" without
  // doubling it, then an empty page that ends the list.
  for (const [ranks, loadingState, shown] of [
    [undefined, 'error', '9'],
    [['9', '8', '7'], 'loaded', '9 8 7'],
    [[], 'noMore', '9 8 7'],
  ] as const) {
    // Read before the action, since the answer changes the last item. The rounds send "9", "9" and
    // "7".
    const rank = list.store.state.items.at(-1)?.rank;
    list.store.dispatch(new LoadMoreAction());
    const request = await server.next();
    expect(request.query).toMatchObject({ method: 'up', rank, include_rank: '0' });
    request.answer(ranks && [...ranks]);
    await list.becomeQuiet();
    expect([list.store.state.loadingState, list.ranks]).toEqual([loadingState, shown]);
  }
  expect(await list.readFile()).toBe('9 8');
});

test('a fetch that is asked for during a request follows it, once', async () => {
  const { server, list } = await openLoadedList(['1']);
  list.store.dispatch(new LoadMoreAction());
  list.store.dispatch(new FetchNewAction());
  list.store.dispatch(new FetchNewAction());
  // Two fetches and another load are asked for while the first load runs, yet just one "down"
  // request follows.
  list.store.dispatch(new LoadMoreAction());
  (await server.next()).answer([]);
  const next = await server.next();
  expect(next.query.method).toBe('down');
  next.answer(['2', '1']);
  await list.becomeQuiet();
  expect([list.ranks, server.requests.length]).toEqual(['2 1', 0]);
});

test.each([
  ['is cleaned', new CleanCacheAction(), ''],
  ['is closed', new CloseAction(), '9 8'],
])('a request ends when its list %s', async (_name, action, left) => {
  const { server, list } = await openLoadedList(['9', '8']);
  list.store.dispatch(new LoadMoreAction());
  const request = await server.next();
  // This fetch is waiting behind the running request and has to be dropped with it.
  list.store.dispatch(new FetchNewAction());
  list.store.dispatch(action);
  request.answer(['7']);
  // Nothing is expected to happen, and that can't be polled for, so a wrong follow-up gets 50 ms
  // to show itself.
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect([list.ranks, server.requests.length]).toEqual([left, 0]);
  // Closing keeps the two cached items, cleaning removes them as well.
  expect(await FeedsDB.findBaseItemsById(list.listId)).toHaveLength(left ? 2 : 0);
});

test('a cleaned list stays empty, even if it has missed a page', async () => {
  const { server, list } = await openLoadedList(['9']);
  list.store.dispatch(new ScrollAction(false));
  list.store.dispatch(new FetchNewAction());
  // This page is held back, and a scroll to the top would normally fetch it again. Cleaning has to
  // cancel that too.
  (await server.next()).answer(['10', '9']);
  await list.becomeQuiet();
  list.store.dispatch(new CleanCacheAction());
  list.store.dispatch(new ScrollAction(true));
  expect(list.store.state.loadingState).toBe('idle');
});

test('no answer brings a deleted item back, and an emptied list fetches what is left', async () => {
  const { server, list } = await openLoadedList(['9']);
  list.store.dispatch(new FetchNewAction());
  const late = await server.next();
  // The id is recorded before the item leaves the list, so the answer still under way can't bring
  // it back.
  deletedIds.add('item 9');
  list.store.dispatch(new DeleteItemAction('item 9'));
  expect(list.store.state.initState).toBe('loading');
  late.answer(['9']);
  // The late answer holds only the deleted item, so a second request has to fill the list.
  (await server.next()).answer(['8']);
  await list.becomeQuiet();
  expect(list.ranks).toBe('8');
});

test('parameters of one refresh are sent until it succeeds', async () => {
  const { server, list } = await openLoadedList(['1'], { customParameters: { family_id: '7' } });
  list.store.dispatch(new UpdateRefreshCustomParametersAction({ rank: '0' }));
  // The failure keeps the extra rank, so "0" is sent twice; after the success it is gone, while
  // family_id goes with all three requests.
  for (const [ranks, rank] of [
    [undefined, '0'],
    [['1'], '0'],
    [['1'], undefined],
  ] as const) {
    list.store.dispatch(new FetchNewAction());
    const request = await server.next();
    // Compares the whole query, so a rank left over in the last round would fail. Spreading an
    // undefined rank adds no key.
    expect(request.query).toEqual({
      method: 'down',
      auto: '0',
      family_id: '7',
      ...(rank && { rank }),
    });
    request.answer(ranks && [...ranks]);
    await list.becomeQuiet();
  }
});

test("a failure of the list's page is reported, and the list goes on", async () => {
  const failure = new Error('The page fails');
  const { list } = await openLoadedList(['1'], {
    requestCompletedCallback: () => {
      throw failure;
    },
  });
  expect(list.store.state).toMatchObject({ initState: 'loaded', loadingState: 'loaded' });
  // The error from the callback arrives here exactly once and doesn't turn the load into a failed
  // one.
  expect(takeErrors()).toEqual([failure]);
});

test('an item that has no place leaves the list as it was', async () => {
  const { list } = await openLoadedList(['1']);
  const { state } = list.store;
  // Position 3 lies beyond a list of one item. The check asks for the same state object, so even
  // an equal copy would fail.
  list.store.dispatch(new InsertItemsAction([createItem('2')], 3));
  expect(list.store.state).toBe(state);
});
