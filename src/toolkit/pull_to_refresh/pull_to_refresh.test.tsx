/*
 * Plays touch and mouse input to a rendered list and checks where its content lies, which
 * callbacks run and what the header and footer are told. Gestures go through `swipe` and `trace`,
 * which wait a frame after each move so that the list can answer as it would under a hand.
 * Positions are read from the screen and so include both scrolling and the shift of a pull. What
 * comes after a spring or a promise is polled for, as it takes some frames to arrive.
 */
import { type ComponentProps, useState } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { afterFrame } from '../../platform/after_frame';
import { inWindow, mouse, type Point, session, touch } from '../test_hand';
import { PullToRefresh } from './pull_to_refresh';
import { RefreshController } from './refresh_controller';
import type { RefreshHeader } from './refresh_header';

// The promise is returned so that no test starts before the browser has switched.
beforeEach(() => session.send('Emulation.setTouchEmulationEnabled', { enabled: true }));
afterEach(() => session.send('Emulation.setTouchEmulationEnabled', { enabled: false }));

/** Goes from point to point as a hand does. */
async function trace(points: readonly Point[], move: (point: Point) => Promise<void>) {
  // The first point has none before it and serves as its own start, so five moves are made on the
  // spot. From 50 to 300 the next five go to 100, 150, 200, 250 and 300.
  for (const [index, [x, y]] of points.entries()) {
    const [fromX, fromY] = points[index - 1] ?? [x, y];
    for (const part of [0.2, 0.4, 0.6, 0.8, 1]) {
      await move([fromX + (x - fromX) * part, fromY + (y - fromY) * part]);
      await afterFrame();
    }
  }
}

async function swipe(start: Point, ...points: Point[]) {
  await touch('touchStart', start);
  await trace([start, ...points], (point) => touch('touchMove', point));
  await touch('touchEnd');
}

function List({
  height,
  ...props
}: Partial<ComponentProps<typeof PullToRefresh>> & { height: number }) {
  // State and not a ref: the element exists only after the first rendering, and setting it renders
  // again with the real scroller. The order of the props lets a test pass its own controller, but
  // never another scroller.
  const [scroller, setScroller] = useState<HTMLElement | null>(null);
  const [controller] = useState(() => new RefreshController());
  return (
    <div ref={setScroller} data-testid="list" style={{ height: 400, overflow: 'auto' }}>
      <PullToRefresh controller={controller} {...props} scroller={scroller}>
        <button type="button" style={{ display: 'block', width: '100%', height }}>
          Moments
        </button>
      </PullToRefresh>
    </div>
  );
}

const getList = () => screen.getByTestId('list').element();
const getTop = () => screen.getByText('Moments').element().getBoundingClientRect().top;

// A pull moves the list by at most 0.6 of the finger's way, and 80 refreshes. So 100 px give at
// most 60, too little. Pushing back meets no resistance: of the at most 150 that 250 px give, 240
// px back take 144. From 60, most of the 330 px are left once the top is reached, but from 200 a
// way of 150 never gets there. The sideways swipe starts with 20 across and 2 down, which rules
// out a pull for the rest of it.
test.each<[name: string, scrollTop: number, refreshes: number, points: [Point, ...Point[]]]>([
  [
    'pulled far',
    0,
    1,
    [
      [100, 50],
      [100, 300],
    ],
  ],
  [
    'pulled a little',
    0,
    0,
    [
      [100, 50],
      [100, 150],
    ],
  ],
  [
    'pulled far and pushed back',
    0,
    0,
    [
      [100, 50],
      [100, 300],
      [100, 60],
    ],
  ],
  [
    'flung to the limit and pushed back',
    0,
    0,
    [
      [100, 50],
      [100, 600],
      [100, 60],
    ],
  ],
  [
    'scrolled to its top and pulled on',
    60,
    1,
    [
      [100, 50],
      [100, 380],
    ],
  ],
  [
    'scrolled only',
    200,
    0,
    [
      [100, 50],
      [100, 200],
    ],
  ],
  [
    'swiped to the side first',
    0,
    0,
    [
      [50, 50],
      [150, 60],
      [150, 350],
    ],
  ],
])(
  'a list that is %s, from %i, refreshes %i times',
  async (_name, scrollTop, refreshes, points) => {
    const onRefresh = vi.fn();
    await render(<List height={1000} onRefresh={onRefresh} />);
    getList().scrollTop = scrollTop;
    await afterFrame();
    await swipe(...points);
    expect(onRefresh).toHaveBeenCalledTimes(refreshes);
  },
);

test.each([0, 60])(
  'a finger that pushes a pulled list back scrolls it on, from %i',
  async (scrollTop) => {
    await render(<List height={1000} />);
    const top = getTop();
    getList().scrollTop = scrollTop;
    await afterFrame();
    // From 0, the 150 px down pull the list by at most 90, which 150 px up undo. At least 130 of
    // the 280 px up are left for scrolling. The exact position checked below shows that no shift
    // remains.
    await swipe([100, 150], [100, 300], [100, 20]);
    expect(getList().scrollTop).toBeGreaterThan(50);
    expect(getTop()).toBe(top - getList().scrollTop);
  },
);

test('a header hears the pull, and the list waits for it at both ends of a refresh', async () => {
  const events: string[] = [];
  const offsets: number[] = [];
  const controller = new RefreshController();
  // Both promises take a frame, so a list that didn't wait would log in another order. The
  // positions logged show that it still rests below the header during `endRefresh`, and is back at
  // its top before `resetValue`.
  const header: RefreshHeader = {
    height: 50,
    completeDuration: 0,
    onOffsetChange: (offset) => {
      offsets.push(offset);
      // What lies above the list would be gone before that is back.
      if (offset > 1 && !document.querySelector('[data-pulled]')) events.push(`bare at ${offset}`);
    },
    onModeChange: (status) => events.push(status),
    readyToRefresh: async () => {
      await afterFrame();
      events.push('ready');
    },
    endRefresh: async () => {
      await afterFrame();
      events.push(`ended at ${getTop()}`);
    },
    resetValue: () => events.push(`reset at ${getTop()}`),
  };
  await render(
    <List
      height={1000}
      controller={controller}
      header={header}
      onRefresh={() => events.push('refresh')}
    />,
  );
  const top = getTop();
  await swipe([100, 50], [100, 300]);
  expect(Math.max(...offsets)).toBeGreaterThan(80);
  await expect.poll(() => getTop()).toBe(top + 50);
  controller.refreshCompleted();
  await expect.poll(() => events.at(-1)).toBe(`reset at ${top}`);
  expect(offsets.at(-1)).toBe(0);
  // Each status appears once, though many moves set the same one, because only a change is passed
  // on. An entry from the check for `data-pulled` would break this list too.
  expect(events).toEqual([
    'canRefresh',
    'refreshing',
    'ready',
    'refresh',
    'completed',
    `ended at ${top + 50}`,
    'idle',
    `reset at ${top}`,
  ]);
});

test('a mouse pulls the list too, and clicks only where it stays', async () => {
  const onRefresh = vi.fn();
  const onClick = vi.fn();
  await render(<List height={1000} onRefresh={onRefresh} />);
  getList().addEventListener('click', onClick);
  await mouse('mousePressed', [100, 50], 1);
  // The last argument keeps the button pressed: a move without it would count as a release and end
  // the drag early.
  await trace(
    [
      [100, 50],
      [100, 300],
    ],
    (point) => mouse('mouseMoved', point, 1),
  );
  await mouse('mouseReleased', [100, 300], 0);
  expect(onRefresh).toHaveBeenCalledOnce();
  expect(onClick).not.toHaveBeenCalled();
  // The click that follows a pull is stopped at the window before it gets to the list. That
  // listener is gone by now, so this one arrives.
  await screen.getByText('Moments').click();
  expect(onClick).toHaveBeenCalledOnce();
});

test('a list that springs back can be caught, without a tap on what lies there', async () => {
  const onClick = vi.fn();
  await render(<List height={1000} />);
  getList().addEventListener('click', onClick);
  const top = getTop();
  // Runs at the window, after the touched element's own listener has started the spring. At this
  // rate its 300 ms take 30 seconds.
  const slowDown = () => {
    for (const animation of document.getAnimations()) animation.playbackRate = 0.01;
  };
  // Or it could be back before the next finger comes.
  addEventListener('touchend', slowDown, { once: true });
  // 130 px give at most 78, just under the 80 that would refresh, so the list springs to its top.
  await swipe([100, 50], [100, 180]);
  await touch('touchStart', [100, 180]);
  const caught = getTop();
  expect(caught).toBeGreaterThan(top);
  for (let frame = 0; frame < 25; frame++) await afterFrame();
  expect(getTop()).toBe(caught);
  await touch('touchEnd');
  await expect.poll(() => getTop()).toBe(top);
  expect(onClick).not.toHaveBeenCalled();
});

test('a pull ends although what was touched has left the list', async () => {
  await render(<List height={1000} />);
  const top = getList().getBoundingClientRect().top;
  const row = screen.getByText('Moments').element();
  await touch('touchStart', [100, 50]);
  await trace(
    [
      [100, 50],
      [100, 150],
    ],
    (point) => touch('touchMove', point),
  );
  // Looked up before the row is replaced, since the row has no parent afterwards. The touch still
  // ends at the removed row, from where the event can't bubble to the list.
  const content = row.parentElement;
  expect(content?.getBoundingClientRect().top).toBeGreaterThan(top);
  row.replaceWith(document.createElement('p'));
  await touch('touchEnd');
  await expect.poll(() => content?.getBoundingClientRect().top).toBe(top);
});

test('a refresh that a page asks for moves the list only if it may', async () => {
  const onRefresh = vi.fn();
  const controller = new RefreshController();
  await render(<List height={1000} controller={controller} onRefresh={onRefresh} />);
  const top = getTop();
  getList().scrollTop = 200;
  // Without a move the list stays scrolled by 200, and only the callback shows that a refresh
  // runs.
  controller.requestRefresh({ needMove: false });
  await expect.poll(() => onRefresh).toHaveBeenCalledOnce();
  expect(getTop()).toBe(top - 200);
  // One runs already.
  controller.requestRefresh();
  controller.refreshCompleted();
  await expect.poll(() => controller.headerStatus).toBe('idle');
  expect(onRefresh).toHaveBeenCalledOnce();

  controller.requestRefresh();
  await expect.poll(() => getTop()).toBe(top + 60);
  expect(onRefresh).toHaveBeenCalledTimes(2);
  // The list rests 60 down and is scrolled by 200. On completion the 60 are taken from both, which
  // leaves no shift and a scroll of 140, so the content is seen at the same height.
  getList().scrollTop = 200;
  controller.refreshCompleted();
  await expect.poll(() => controller.headerStatus).toBe('idle');
  // What is being read stays in its place.
  expect(getTop()).toBe(top + 60 - 200);
});

test('the end of a list loads more once, after a failure only at a tap, and at last no more', async () => {
  const onLoading = vi.fn();
  const controller = new RefreshController();
  await render(<List height={1000} controller={controller} onLoading={onLoading} />);
  // Goes in and out of reach of the footer, which starts at 1000, the lower edge of the view at
  // 600. The first hit sets `loading`, and later ones find the footer no longer idle.
  for (const scrollTop of [600, 630, 640, 600, 646]) {
    getList().scrollTop = scrollTop;
    await afterFrame();
  }
  await expect.element(screen.getByText('正在加载中')).toBeVisible();
  expect(onLoading).toHaveBeenCalledOnce();

  controller.loadFailed();
  getList().scrollTop = 0;
  await afterFrame();
  getList().scrollTop = 1000;
  await screen.getByText('加载失败，点击重试').click();
  expect(onLoading).toHaveBeenCalledTimes(2);

  // The user scrolls on before the new rows are drawn.
  (screen.getByText('Moments').element() as HTMLElement).style.height = '2000px';
  // The footer is idle again, and the wheel asks at once. It measures the rows as they are now,
  // with the end 1000 px further down, and so loads nothing.
  controller.loadComplete();
  getList().dispatchEvent(new WheelEvent('wheel', { deltaY: 50 }));
  await afterFrame();
  expect(onLoading).toHaveBeenCalledTimes(2);
  getList().scrollTop = 2000;
  await expect.poll(() => onLoading).toHaveBeenCalledTimes(3);
  controller.loadNoData();
  await screen.getByText('没有更多了').click();
  expect(onLoading).toHaveBeenCalledTimes(3);

  // A finished refresh makes the footer idle even after `noMore`, as the new list may have more to
  // load.
  controller.refreshCompleted();
  await expect.element(screen.getByText('上拉加载更多')).toBeVisible();
});

test('a list that is too short to scroll waits to be pulled up', async () => {
  const onLoading = vi.fn();
  const controller = new RefreshController();
  await render(<List height={100} controller={controller} onLoading={onLoading} />);
  await afterFrame();
  // The footer is in view from the start, but at a scroll of 0 that doesn't load. A finger going
  // down doesn't either; going up by 100 is more than the 30 needed.
  await swipe([100, 200], [100, 250]);
  expect(onLoading).not.toHaveBeenCalled();
  await swipe([100, 200], [100, 100]);
  expect(onLoading).toHaveBeenCalledOnce();
  controller.loadComplete();
  await session.send('Input.dispatchMouseEvent', {
    type: 'mouseWheel',
    ...inWindow([100, 100]),
    deltaX: 0,
    deltaY: 50,
  });
  await expect.poll(() => onLoading).toHaveBeenCalledTimes(2);
});
