/*
 * Runs the panels in a browser with emulated touches, and checks what they show, what the
 * controller does and what reaches the host. A test first calls show, which fills the shared
 * manager and clicks; then it taps, drags or types, and polls until the effect has arrived. Tests
 * of slides also connect a test host, before show, to record the calls to the phone. The table at
 * the end checks duration2String on its own.
 */
import { flushSync } from 'react-dom';
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page as screen, userEvent } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { afterFrame } from '../../platform/after_frame';
import { device } from '../../platform/device';
import { connectTestHost } from '../../platform/test_host';
import { type Point, session, touch } from '../../toolkit/test_hand';
import { clip } from '../test_videos';
import { VideoManager } from '../video_manager';
import { videoPlayerPlatform } from '../video_player_platform';
import { VideoShellWidget } from '../views/video_shell_widget';
import { FullPanel } from './full_panel';
import { duration2String } from './media_util';
import { MiniPanel } from './mini_panel';
import type { VideoPanel } from './video_panel';
import type { VideoStyle } from './video_style';

let manager: VideoManager;
let clicks: string[];

beforeEach(() => session.send('Emulation.setTouchEmulationEnabled', { enabled: true }));
afterEach(async () => {
  // A test that fails halfway leaves its faked timers behind, so the real ones come back before
  // the rest of the cleanup.
  vi.useRealTimers();
  manager.destroy();
  // One test switches to iOS; the next one has to start from Android again.
  device.change({ os: 'android' });
  await session.send('Emulation.setTouchEmulationEnabled', { enabled: false });
});

/** Shows the ten seconds of the clip, paused at their start, on a page that scrolls. */
async function show(panel: VideoPanel = MiniPanel, videoStyle?: VideoStyle) {
  // A new list each time, so that no clicks of an earlier test count.
  clicks = [];
  manager = new VideoManager(
    { ...clip, panelType: 'defaultPanel', title: '小米学走路' },
    {
      videoEventListener: (event) => {
        if (event.eventId === 'onPanelClick') clicks.push(event.result);
      },
    },
  );
  manager.startPlay();
  // While the video is paused, only a seek moves its position, so tests can compare it with fixed
  // numbers.
  manager.controller.pause();
  // The content is 1300 high in a box of 400, which leaves 900 to scroll. That lets a drag up from
  // the seek bar become a scroll of the page.
  await render(
    <div style={{ height: 400, overflow: 'auto' }}>
      <div style={{ height: 300 }}>
        <VideoShellWidget videoManager={manager} miniPanelBuilder={panel} videoStyle={videoStyle} />
      </div>
      <div style={{ height: 1000 }} />
    </div>,
  );
  await expect.poll(() => manager.isInit()).toBe(true);
}

/**
 * Locators search anew at each use, so they can be made before anything is rendered.
 */
const showControls = screen.getByRole('button', { name: '显示控制栏' });
/**
 * Without exact, any button whose label merely contains these characters would match too.
 */
const play = screen.getByRole('button', { name: '播放', exact: true });
const seekBar = screen.getByRole('slider', { name: '播放进度' });

/** A finger goes from one point to another. */
async function drag([fromX, fromY]: Point, [toX, toY]: Point, end = 'touchEnd') {
  await touch('touchStart', [fromX, fromY]);
  // Goes in ten steps, from 0.1 to 1. The limit of 1.05 leaves room for the rounding errors of
  // adding 0.1 again and again. Where x and y have the same sum at both points, as in a tap, no
  // move is sent.
  for (let part = 0.1; part < 1.05 && fromX + fromY !== toX + toY; part += 0.1) {
    await touch('touchMove', [fromX + (toX - fromX) * part, fromY + (toY - fromY) * part]);
    // A browser may merge moves that fall into one frame, so each gets a frame of its own.
    await afterFrame();
  }
  await touch(end);
}

/** A point on the seek bar, from 0 to 1. */
function onBar(place: number, up = 0): Point {
  // Measured at the time of the call, so the bar must be on the page already. A place above 1 lies
  // beyond its right end.
  const { x, y, width, height } = seekBar.element().getBoundingClientRect();
  return [x + width * place, y + height / 2 - up];
}

test('the controls come with a tap, and go with the next one or after five seconds', async () => {
  await show();
  await expect.element(play).not.toBeInTheDocument();
  // Only these two are faked, so animation frames and intervals run on as usual.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  await showControls.click();
  await expect.element(play).toBeVisible();
  await expect.element(screen.getByText('小米学走路')).toBeVisible();
  vi.advanceTimersByTime(5000);
  await expect.element(play).not.toBeInTheDocument();

  // Where the button for the full screen was, there is nothing to hit any more.
  await drag([355, 275], [355, 275]);
  await expect.element(play).toBeVisible();
  // The tap has brought the controls back and has not reached the full-screen button that stood at
  // this point.
  expect(manager.controller.value.fullScreen).toBe(false);
  await screen.getByRole('button', { name: '隐藏控制栏' }).click({ position: { x: 9, y: 99 } });
  await expect.element(play).not.toBeInTheDocument();
  vi.useRealTimers();
  // One 'none' for each of the three taps on the panel; the controls that went by themselves have
  // added nothing.
  expect(clicks).toEqual(['none', 'none', 'none']);
});

test('the controls stay as long as the keyboard is on them', async () => {
  document.documentElement.dataset.keys = '';
  // The document outlives the test, so the attribute must go even if an assertion fails.
  onTestFinished(() => void delete document.documentElement.dataset.keys);
  await show();
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  await showControls.click();
  await expect.element(play).toBeVisible();
  const button = play.element() as HTMLElement;
  button.focus();
  // flushSync renders what the timers change before it returns. The next line looks only once and
  // doesn't wait, so it would otherwise miss controls that had just gone.
  flushSync(() => vi.advanceTimersByTime(60_000));
  expect(showControls.query()).toBeNull();
  // Once the focus has left, the usual five seconds count again.
  button.blur();
  vi.advanceTimersByTime(5000);
  await expect.element(play).not.toBeInTheDocument();
});

test('the button plays and pauses', async () => {
  await show();
  // The controls don't go before they are tapped.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  await showControls.click();
  await play.click();
  await screen.getByRole('button', { name: '暂停' }).click();
  await expect.element(play).toBeVisible();
  // The first entry is the tap that showed the controls. PlayButton then names the action it is
  // about to take, not the state it was in.
  expect(clicks).toEqual(['none', 'play', 'pause']);
});

// The clip lasts 10,000 ms, so place 0.7 means 7000. Place 1.2 is limited to 1 and gives 10,000.
// The rows with 0 end without a seek, so the video stays at its start.
test.each<[string, () => Promise<void>, number]>([
  ['tap', () => drag(onBar(0.5), onBar(0.5)), 5000],
  ['drag', () => drag(onBar(0.1), onBar(0.7)), 7000],
  ['drag beyond the end', () => drag(onBar(0.9), onBar(1.2)), 10_000],
  ['drag that scrolls the page', () => drag(onBar(0.5), onBar(0.5, 60)), 0],
  ['drag that is cancelled', () => drag(onBar(0.1), onBar(0.7), 'touchCancel'), 0],
])('a %s on the seek bar leaves the bar where the video is', async (_, act, position) => {
  await show();
  await showControls.click();
  await expect.element(seekBar).toBeVisible();
  await act();
  // The place comes from pixels, so the position may be slightly off.
  await expect.poll(() => Math.abs(manager.controller.value.position - position)).toBeLessThan(50);
  expect(clicks).toEqual(position ? ['none', 'seek'] : ['none']);
  const { parentElement: bar } = seekBar.element();
  // The bar lets go of the finger's place only after the awaited seek, hence the poll.
  await expect.poll(() => bar?.style.getPropertyValue('--touched')).toBe('');
  expect(bar?.dataset.held).toBeUndefined();
});

test('keys move the seek bar, too', async () => {
  await show();
  await showControls.click();
  await expect.element(seekBar).toBeVisible();
  seekBar.element().focus();
  await userEvent.keyboard('{End}');
  // Exact, unlike after a touch: the End key gives the input its max, which is the duration
  // itself.
  await expect.poll(() => manager.controller.value.position).toBe(10_000);
});

// Each row holds the last call the phone must get and the last level on the screen. All slides
// start from 0.5 and are long enough to end at a limit, 1 or 0. For the volume on iOS no level is
// expected.
test.each<[string, 'android' | 'ios', () => Promise<void>, unknown[], string | undefined]>([
  ['right', 'android', () => drag([300, 250], [300, 100]), ['setVolume', { percent: 1 }], '100%'],
  ['right', 'ios', () => drag([300, 250], [300, 100]), ['setVolume', { percent: 1 }], undefined],
  ['left', 'ios', () => drag([100, 50], [100, 200]), ['setBrightness', { percent: 0 }], '0%'],
])('a slide on the %s half of a full screen, on %s', async (_, os, act, last, level) => {
  const calls: [string, unknown][] = [];
  // Answers every call with 0.5, so both levels start in the middle.
  connectTestHost().handle('host', (method, args) => {
    calls.push([method, args]);
    return 0.5;
  });
  device.change({ os });
  await show(FullPanel);
  const levels: string[] = [];
  const note = () => {
    // The level stays in the page and is only hidden by the visibility property, so finding its
    // text isn't enough.
    const shown = screen.getByText(/^\d+%$/).query();
    if (shown?.checkVisibility({ visibilityProperty: true })) levels.push(shown.textContent);
  };
  // The level shows only while the finger is down, so it is sampled during the slide.
  const timer = setInterval(note, 5);
  await act();
  // The phone may have told its levels only after the first slides.
  const getEnd = async () => {
    await act();
    return [calls.at(-1), levels.at(-1)];
  };
  // Each poll slides once more. Slides before the levels have arrived change nothing, and later
  // ones go on from the level reached.
  await expect.poll(getEnd).toEqual([last, level]);
  clearInterval(timer);
  expect(calls.slice(0, 2)).toEqual([
    ['getVolume', null],
    ['getBrightness', null],
  ]);
  // However many slides there were, each level was asked for only once.
  expect(calls.filter(([method]) => method.startsWith('get'))).toHaveLength(2);
  expect(
    screen
      .getByText(/^\d+%$/)
      .query()
      ?.checkVisibility({ visibilityProperty: true }),
  ).toBeFalsy();
});

test('in full screen a slide that starts on the seek bar is no seek, and a seek no slide', async () => {
  const calls: unknown[] = [];
  connectTestHost().handle('host', (method) => {
    calls.push(method);
    return 0.5;
  });
  await show(FullPanel);
  await showControls.click();
  await expect.element(seekBar).toBeVisible();
  const slide = async () => {
    // Straight up from the bar: followTouch lets such moves through to the layer around it, and
    // 0.7 lies on the right half, which is the volume.
    await drag(onBar(0.7), onBar(0.7, 80));
    return calls;
  };
  await expect.poll(slide).toContain('setVolume');
  expect(manager.controller.value.position).toBe(0);
  // By its answer the phone has heard all that was said before.
  const hearAll = () => videoPlayerPlatform.getCurrentVolumePercent();
  await hearAll();
  // Taken after the phone has answered, so late calls from the slides don't count as calls of the
  // seek.
  const count = calls.length;
  await drag(onBar(0.7), onBar(0.2));
  await expect.poll(() => Math.round(manager.controller.value.position / 100)).toBe(20);
  await hearAll();
  // The one new call is the question in hearAll itself, so the sideways drag has set no volume.
  expect(calls.slice(count)).toEqual(['getVolume']);
  // FullPanel's seek bar has no onSeek, so the seek leaves no entry.
  expect(clicks).toEqual(['none']);
});

test('in full screen the title stands below the camera', async () => {
  const { style } = document.documentElement;
  style.setProperty('--safe-top', '40px');
  onTestFinished(() => void style.removeProperty('--safe-top'));
  await show(FullPanel);
  await showControls.click();
  const title = screen.getByText('小米学走路').element();
  // The top edge is measured from the window, like the 40 pixels kept free above.
  expect(title.getBoundingClientRect().top).toBeGreaterThan(40);
});

test('a host may leave out title and buttons, and choose the bar for upright videos', async () => {
  await show(MiniPanel, {
    topBarStyle: { showTitle: false },
    centerWidgetStyle: { visible: false },
    bottomBarStyle: { barType: 'verticalBar', playButton: 0 },
  });
  await showControls.click();
  await expect.element(seekBar).toBeVisible();
  // The play buttons of the middle and of the bar are both off, and this bar has no full-screen
  // button. What remains is the button that hides the controls.
  expect(screen.getByRole('button').elements()).toHaveLength(1);
  expect(screen.getByText('小米学走路').query()).toBeNull();
});

// Part seconds are cut off, not rounded: 9999 gives 9 seconds. Hours appear from 3,600,000 on and
// aren't padded; 3,723,000 is 1 hour, 2 minutes and 3 seconds.
test.each([
  [-1, '-: negtive'],
  [9999, '00:09'],
  [600_000, '10:00'],
  [3_599_999, '59:59'],
  [3_723_000, '1:02:03'],
  [360_000_000, '100:00:00'],
])('%d ms are written as %s', (duration, text) => {
  expect(duration2String(duration)).toBe(text);
});
