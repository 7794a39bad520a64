/*
 * Checks what the statistics middleware records for cards on show and for reading time. Each test
 * dispatches actions, moves a fake clock on and looks at the records that commitStat() has
 * received.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { Store } from '../../toolkit/store';
import { BaseItem } from '../base_item';
import { ConfigManger, type StatRecord } from '../config_manger';
import {
  AppearAction,
  ClickAction,
  DisAppearAction,
  FinishReadTimeAction,
  PauseReadTimeAction,
  RestartReadTimeAction,
  StartReadTimeAction,
} from './feed_actions';
import { initialFeedState } from './feed_state';
import { buildLogMiddleware } from './feed_statistics';

function createStore() {
  // Set up before the store exists, so that the middleware's timers run on the fake clock, and put
  // back after each test.
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  vi.spyOn(console, 'debug').mockReturnValue();
  const records: StatRecord[] = [];
  const commitStat = (record: StatRecord) => records.push(record);
  ConfigManger.init({ bizApi: { commitStat, openUrl() {}, expandZQParam: async (url) => url } });
  const items = ['a', 'b', 'c'].map((id) => BaseItem.of({ id }));
  // There are no reducers: the items stay as given, and what is recorded comes from the middleware
  // alone.
  const store = new Store({ ...initialFeedState, items }, [], buildLogMiddleware());
  return { store, items, records };
}

test('a card counts once, when it has been there for a while', () => {
  const { store, items, records } = createStore();
  const [a, b, c] = items as [BaseItem, BaseItem, BaseItem];
  const getIds = () => records.map(({ item_id, pos }) => `${item_id}${pos}`);

  store.dispatch(new AppearAction(b));
  store.dispatch(new AppearAction(a));
  // "a" leaves after 800 ms and never counts. "b" stays until 1000 ms and does, with 1 as its
  // index in the list; "c" has been there for only 200 ms by then.
  vi.advanceTimersByTime(800);
  store.dispatch(new DisAppearAction('a'));
  store.dispatch(new AppearAction(c));
  vi.advanceTimersByTime(200);
  expect(getIds()).toEqual(['b1']);
  // "b" appears again but has already counted, so the next 3000 ms add only "c".
  store.dispatch(new AppearAction(b));
  vi.advanceTimersByTime(3000);
  expect(getIds()).toEqual(['b1', 'c2']);
});

test('reading time leaves out the time in the background', () => {
  const { store, items, records } = createStore();
  store.dispatch(new ClickAction(items[0] as BaseItem));
  // Each time passes after its action. Reading lasts 3000 ms before the pause and 5000 ms after
  // the restart, which makes 8000; the second pause in a row must neither add time nor lose the
  // first 3000.
  for (const [action, time] of [
    [new StartReadTimeAction(), 3000],
    [new PauseReadTimeAction(), 10_000],
    [new PauseReadTimeAction(), 10_000],
    [new RestartReadTimeAction(), 5000],
    [new FinishReadTimeAction(), 0],
  ] as const) {
    store.dispatch(action);
    vi.advanceTimersByTime(time);
  }
  const [click, reading] = records;
  expect(click?.clk_id).toMatch(/^null_/);
  // The reading record carries the clk_id of the click before it, which ties the two together.
  expect(reading).toMatchObject({ ev_ac: 'rdtm', duration: '8000', clk_id: click?.clk_id });
});
