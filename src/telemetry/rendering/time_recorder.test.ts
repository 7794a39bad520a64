/*
 * Plays the events of pages, frames and taps to a real TimeRecorder and TimeProcessor and reads
 * the times that come out. The recorder stores a PageTimeData, from which the processor makes the
 * TimeUploadData that read() turns into rows. The clock is faked, so the times are exact: they
 * count from the push of the page, and draw() moves the clock on by 10 ms before its frame.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { connectTestHost } from '../../platform/test_host';
import {
  AppStatusEvent,
  type BaseEvent,
  RenderEvent,
  RouterEvent,
  UserInputEvent,
} from '../monitor/base_event';
import { performanceDataCenter } from '../monitor/performance_data_center';
import { performanceEventCenter } from '../monitor/performance_event_center';
import { TimeUploadData } from './page_time_data';
import type { RenderNode } from './render_node';
import { TimeProcessor } from './time_processor';
import { TimeRecorder } from './time_recorder';

new TimeRecorder();
new TimeProcessor();

let startTime: string;
/** How long the monitor has looked at pages, in milliseconds. */
let lookTime: number;

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'] });
  lookTime = 0;
  // The faked clock stands still while code runs. lookTime lets a look seem to take time, which
  // TimeShare measures.
  vi.spyOn(performance, 'now').mockImplementation(() => Date.now() + lookTime);
  performanceDataCenter.clear();
  // Not above 0, so the recorder keeps its own start unless a test sets another.
  startTime = '0';
  connectTestHost().handle('high_available', () => startTime);
});

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
  // A data-loading element left behind would keep the frames of later tests from counting.
  document.body.replaceChildren();
});

const tell = (event: BaseEvent) => performanceEventCenter.dispatchEvent(event);
const push = (pageName: string) => tell(new RouterEvent('push', { pageInfoData: { pageName } }));
const touch = () => tell(new UserInputEvent(new PointerEvent('pointerdown')));

function drawFrame(root: RenderNode) {
  tell(new RenderEvent('beginFrame'));
  tell(new RenderEvent('endFrame', root));
}

/** Draws a frame 10 ms later, with a picture that covers so much of the screen. */
async function draw(width: number, height: number) {
  await vi.advanceTimersByTimeAsync(10);
  const at = { offset: { x: 0, y: 0 }, isOffstage: false, scrollOffset: undefined };
  const picture: RenderNode = { ...at, kind: 'image', size: { width, height }, children: [] };
  const children = width > 0 ? [picture] : [];
  const root: RenderNode = { ...at, kind: 'box', size: { width: 100, height: 100 }, children };
  drawFrame(root);
}

/** What has been told, as [page, first frame, first content, interactive]. */
const read = () =>
  performanceDataCenter
    .pull(TimeUploadData)
    .map((data) => [
      data.pageInfoData.pageName,
      data.firstFrameTime,
      data.firstContentfulTime,
      data.interactTime,
    ]);

test('a page is there once it covers the screen', async () => {
  push('a');
  await draw(0, 0);
  await draw(60, 100);
  await draw(100, 80);
  // 61 by 81 is enough where 60 by 100 and 100 by 80 weren't. This frame ends at 40, and 16 ms
  // later, at 56, the page counts as interactive.
  await draw(61, 81);
  await vi.advanceTimersByTimeAsync(15);
  expect(read()).toEqual([]);
  await vi.advanceTimersByTimeAsync(1);
  expect(read()).toEqual([['a', 10, 20, 56]]);
});

test.each([
  ['touches it', touch],
  ['leaves the app', () => tell(new AppStatusEvent('disappear'))],
])(
  'a page that never covers the screen took until its last frame before the user %s',
  async (_, stop) => {
    push('a');
    await draw(0, 0);
    await draw(0, 0);
    await vi.advanceTimersByTimeAsync(5000);
    stop();
    stop();
    // No content came, so its time falls back to that of the last frame, 20. The 5000 ms of
    // waiting don't count.
    expect(read()).toEqual([['a', 10, 20, 20]]);
  },
);

test('a page that closes is told as itself, one that nobody has seen not at all', async () => {
  push('a');
  push('b');
  await draw(0, 0);
  tell(new RouterEvent('pop'));
  expect(read()).toEqual([['b', 10, 10, 10]]);
  push('c');
  touch();
  expect(read()).toHaveLength(1);
});

test('a page that changes in every frame is looked at now and then, and once it rests', async () => {
  push('a');
  let looks = 0;
  const makeRoot = (): RenderNode => ({
    kind: 'box',
    offset: { x: 0, y: 0 },
    size: { width: 100, height: 100 },
    isOffstage: false,
    scrollOffset: undefined,
    get children() {
      looks++;
      // A look that reads this once takes 5 ms, so the next may start 50 ms after it began. In 600
      // ms of frames, plus the looks' own time, about 13 find room.
      lookTime += 5;
      return [];
    },
  });
  for (let frame = 0; frame < 60; frame++) {
    vi.advanceTimersByTime(10);
    drawFrame(makeRoot());
  }
  expect(looks).toBeLessThan(15);
  await draw(100, 100);
  await vi.advanceTimersByTimeAsync(200);
  expect(read()).toHaveLength(1);
});

test('only the page on top has to be loaded', async () => {
  document.body.innerHTML = '<div><div data-loading></div></div>';
  push('a');
  await draw(100, 100);
  await vi.advanceTimersByTimeAsync(16);
  expect(read()).toEqual([]);
  // The parent is inert now, so what it loads no longer holds back the page. Its first frame comes
  // at 10 + 16 + 10 = 36.
  document.body.firstElementChild?.toggleAttribute('inert');
  await draw(100, 100);
  await vi.advanceTimersByTimeAsync(16);
  expect(read()).toEqual([['a', 36, 36, 52]]);
});

test('a page that opens while a frame is being drawn is seen in the next one', async () => {
  tell(new RenderEvent('beginFrame'));
  push('a');
  // This frame began before the push, so it doesn't count. Otherwise the first frame would be at
  // 0.
  tell(new RenderEvent('endFrame'));
  await draw(0, 0);
  touch();
  expect(read()).toEqual([['a', 10, 10, 10]]);
});

test('a page that opens another one at once leaves it its own times', async () => {
  push('a');
  await draw(100, 100);
  push('b');
  // The timer set for a runs out 16 ms after its frame, finds the record of b and reports nothing.
  await vi.advanceTimersByTimeAsync(20);
  expect(read()).toEqual([]);
  await draw(100, 100);
  await vi.advanceTimersByTimeAsync(16);
  expect(read()).toEqual([['b', 30, 30, 46]]);
});

test.each([
  ['earlier', -50, 50],
  ['later', 5, 0],
])('the host may have known of the page %s', async (_, difference, flarnStartTime) => {
  // A start 50 ms earlier gives 50 until the push and 60 until the first frame. One 5 ms later is
  // ignored, as the earlier start wins.
  startTime = String(Date.now() + difference);
  push('a');
  await draw(0, 0);
  touch();
  expect(performanceDataCenter.pull(TimeUploadData)).toMatchObject([
    { flarnStartTime, firstFrameTime: 10 + flarnStartTime },
  ]);
});
