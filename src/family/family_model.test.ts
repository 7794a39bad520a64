import { beforeEach, expect, test, vi } from 'vitest';
import { preferences } from '../platform/preferences';
import { takeErrors } from '../platform/test_errors';
import { zqAccountPlugin } from '../shell/plugins/zq_account_plugin';
import type { FamilyData } from './family_item';
import { Families } from './family_model';
import { TestServer } from './test_server';

const path = 'GET /1/vog/families';
const list = (...ids: string[]) => ({
  code: 0,
  data: ids.map((id) => ({ family_id: id, created_by: '7' })),
});
const getIds = (families?: FamilyData) => families?.data?.map((family) => family?.familyId);

let server: TestServer;
let model: Families;

beforeEach(() => {
  server = new TestServer();
  server.answers[path] = list('a', 'b');
  model = new Families();
  vi.spyOn(console, 'info').mockImplementation(() => {});
});

/** Holds the next answers back until each is given. */
function holdAnswers() {
  const give: ((answer: unknown) => void)[] = [];
  server.answers[path] = () => new Promise((resolve) => give.push(resolve));
  return give;
}

test('all screens that ask at once get one list by one request', async () => {
  const answers = await Promise.all([
    model.getFamilies(),
    model.getFamilyCount(),
    model.getFamily('b'),
    model.getMyCreatedFamily(),
    model.isMyCreatedFamily('b'),
  ]);
  const [families] = answers;
  const [first, second] = families?.data ?? [];
  expect(answers).toEqual([families, 2, second, first, false]);
  expect(await model.getFamilies()).toBe(families);
  expect(server.requests).toHaveLength(1);

  server.answers[path] = list('c');
  expect(getIds(await model.getFamilies({ force: true }))).toEqual(['c']);
  expect(await model.getFamily('b')).toBeUndefined();
});

test('after a restart the last list is there at once, and the fresh one follows', async () => {
  await model.getFamilies();
  model = new Families();
  await model.initUid();
  expect(await model.isMyCreatedFamily('a')).toBe(true);

  const [giveFresh, asyncCallBack] = [holdAnswers(), vi.fn()];
  const options = { force: true, canLoadFromLocal: true, asyncCallBack };
  expect(getIds(await model.getFamilies(options))).toEqual(['a', 'b']);
  await expect.poll(() => giveFresh).toHaveLength(1);
  expect(asyncCallBack).not.toHaveBeenCalled();
  giveFresh[0]?.(list('c'));
  await expect.poll(() => asyncCallBack).toHaveBeenCalledOnce();
  expect(asyncCallBack).toHaveBeenCalledWith(await model.getFamilies());
  expect(await model.getFamilyCount()).toBe(1);
});

test('without an answer the caller gets nothing, and the list stays', async () => {
  const families = await model.getFamilies();
  for (const answer of [undefined, { code: 5, data: [] }, { code: 0, data: [7] }]) {
    server.answers[path] = answer;
    expect(await model.getFamilies({ force: true })).toBeUndefined();
    expect(await model.getFamilies()).toBe(families);
  }
  server.answers[path] = undefined;
  const asyncCallBack = vi.fn();
  const options = { force: true, canLoadFromLocal: true, asyncCallBack };
  expect(await model.getFamilies(options)).toBe(families);
  await expect.poll(() => server.requests).toHaveLength(5);
  expect(asyncCallBack).not.toHaveBeenCalled();
});

test.each(['{"data":[7]}', '{"da', '{"data":[]}'])(
  'a stored list "%s" counts as none',
  async (text) => {
    preferences.set('7-FamilyData', text);
    await model.initUid();
    expect(await model.getFamilyCount()).toBe(2);
  },
);

test.each([
  ['the list was emptied', () => model.resetCache()],
  [
    'the last known list took the place of an emptied one',
    () => {
      model.resetCache();
      return model.getFamilies({ canLoadFromLocal: true });
    },
  ],
  ['somebody else logged in', () => server.logIn('8')],
])('an old answer does not count once %s', async (_, change) => {
  await model.getFamilies();
  const give = holdAnswers();
  const waiting = model.getFamilies({ force: true });
  await expect.poll(() => give).toHaveLength(1);
  await change();
  server.answers[path] = list('new');
  give[0]?.(list('old'));
  expect(getIds(await waiting)).toEqual(['new']);
  expect(getIds(await model.getFamilies())).toEqual(['new']);
});

test('an answer that was overtaken by a later one does not count', async () => {
  const give = holdAnswers();
  const first = model.getFamilies({ force: true });
  await expect.poll(() => give).toHaveLength(1);
  const second = model.getFamilies({ force: true });
  await expect.poll(() => give).toHaveLength(2);
  give[1]?.(list('new'));
  await second;
  give[0]?.(list('old'));
  expect(getIds(await first)).toEqual(['new']);
});

test('what others may have changed is asked once, and told only if they have', async () => {
  await model.refresh();
  expect(server.requests).toEqual([]);
  await model.getFamilies();
  const tell = vi.fn();
  model.subscribe(tell);
  await model.refresh({ maxAge: 60_000 });
  expect(server.requests).toHaveLength(1);
  await model.refresh();
  expect(server.requests).toHaveLength(2);
  expect(tell).not.toHaveBeenCalled();

  server.answers[path] = list('new');
  await Promise.all([model.refresh(), model.refresh()]);
  expect(server.requests).toHaveLength(3);
  expect(tell).toHaveBeenCalledOnce();
  expect(getIds(model.lastFamilies)).toEqual(['new']);
});

test('nobody gets the list of an account that is gone', async () => {
  await model.getFamilies();
  const heard: unknown[] = [];
  const listener = async () => {
    heard.push(await model.getFamilies({ canLoadFromLocal: true }));
    heard.push(await model.quickGetCurrAccountInfo().catch(() => 'nobody'));
  };
  zqAccountPlugin.onAccountLogoutSuccess(listener);
  await server.logIn();
  await expect.poll(() => heard).toEqual([undefined, 'nobody']);
  zqAccountPlugin.offEvent(listener);
  expect(server.requests).toHaveLength(1);

  server.answers[path] = undefined;
  await server.logIn('8');
  await model.initUid();
  expect(await model.getFamilies({ canLoadFromLocal: true })).toBeUndefined();
});

test('a list that is fetched behind a logout is no error', async () => {
  await model.getFamilies();
  const give = holdAnswers();
  await model.getFamilies({ force: true, canLoadFromLocal: true });
  await expect.poll(() => give).toHaveLength(1);
  await server.logIn();
  give[0]?.(list('old'));
  await new Promise((resolve) => setTimeout(resolve, 20));
  expect(takeErrors()).toEqual([]);
  expect(await model.getFamilies()).toBeUndefined();
});
