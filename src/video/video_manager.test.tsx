/*
 * Plays real files in a real browser through `VideoManager` and `VideoShellWidget`, and checks the
 * events the host hears, the views and the video elements. `show` makes a playback, starts it and
 * renders it, and `create` does without the view. Both replace the shared `manager` and `events`,
 * and after each test the current manager is destroyed and the app's lifecycle set back.
 */
import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { page as screen, userEvent } from 'vitest/browser';
import { cleanup, render } from 'vitest-browser-react';
import { afterFrame } from '../platform/after_frame';
import { files } from '../platform/files';
import { folders } from '../platform/folders';
import { lifecycle } from '../platform/lifecycle';
import { clip, followPlayers } from './test_videos';
import { VideoManager } from './video_manager';
import type { VideoSource } from './video_source';
import { VideoShellWidget } from './views/video_shell_widget';

let manager: VideoManager;
/** What the host has heard, without what depends on the machine. */
let events: string[];

function create(source: VideoSource) {
  // The listener keeps its own list, so a late event of an earlier playback doesn't get into the
  // list of the next.
  const heard: string[] = [];
  events = heard;
  manager = new VideoManager(source, {
    videoEventListener: ({ eventId }) => {
      if (!/Progress|Buffer/.test(eventId)) heard.push(eventId);
    },
  });
  return manager;
}

async function show(source: VideoSource) {
  create(source).startPlay();
  await render(
    <div style={{ height: 200 }}>
      <VideoShellWidget videoManager={manager} />
    </div>,
  );
}

afterEach(() => {
  // Some tests have destroyed their manager already, so a second call must do no harm.
  manager.destroy();
  lifecycle.change('resumed');
});

/**
 * Locators look for their elements only when they are used, so they can be made before anything is
 * rendered.
 */
const errorView = screen.getByText('播放出错，刷新重试');
const retry = screen.getByRole('button', { name: '刷新重试' });
const replay = screen.getByRole('button', { name: '重播' });

test('a video plays without its sound until a tap, pauses, ends, and plays again', async () => {
  const getPlayers = followPlayers();
  const refusal = new DOMException('No sound before a touch', 'NotAllowedError');
  // Refuses only the first call, as a browser does before a touch. Later calls reach the real
  // method.
  vi.spyOn(HTMLMediaElement.prototype, 'play').mockRejectedValueOnce(refusal);
  await show(clip);
  await expect.poll(() => events).toEqual(['onInit', 'onStart']);
  await expect.poll(() => manager.controller.value.position).toBeGreaterThan(0);
  const [player] = getPlayers();
  expect(player?.muted).toBe(true);
  await userEvent.click(document.body);
  expect(player?.muted).toBe(false);

  manager.controller.pause();
  await expect.poll(() => player?.paused).toBe(true);
  // The clip lasts ten seconds, so a position beyond its end becomes 10,000.
  await manager.controller.seekTo(99_000);
  expect(manager.controller.value.position).toBe(10_000);
  await manager.controller.seekTo(9500);
  manager.controller.play();
  // The click waits until the button is there, which takes the half second left after 9500.
  await replay.click();
  await expect.element(replay).not.toBeInTheDocument();
  expect(events.slice(2)).toEqual(['onPause', 'onStart', 'onComplete', 'onStart']);
});

test('each loop is told, and starts the video again', async () => {
  await show({ ...clip, looping: true });
  await expect.poll(() => events).toContain('onStart');
  // Leaves 200 ms until the end, so the test needn't wait for the whole clip.
  await manager.controller.seekTo(9800);
  await expect.poll(() => events.slice(2)).toEqual(['onLoop', 'onStart']);
});

// Each row has a way to leave and a way to come back. The app that is left has none, so there only
// the silence is checked.
test.each([
  ['is paused', () => manager.controller.pause(), () => manager.controller.play()],
  ['is in an app that is left', () => lifecycle.change('paused'), undefined],
  ['is covered', () => lifecycle.change('inactive'), () => lifecycle.change('resumed')],
])('a video that %s while it loads does not start by itself', async (_, leave, comeBack) => {
  const getPlayers = followPlayers();
  await show(clip);
  leave();
  await expect.poll(() => events).toContain('onInit');
  // Gives a player that wrongly starts by itself the time to do so.
  await new Promise((resolve) => setTimeout(resolve, 100));
  // One entry also means that just one player exists.
  expect(getPlayers().map(({ paused }) => paused)).toEqual([true]);
  comeBack?.();
  if (comeBack) await expect.poll(() => events).toContain('onStart');
});

test('a video that starts in an app that is left waits for its return', async () => {
  const getPlayers = followPlayers();
  // Here the app is covered before the playback is even made, not while it loads.
  lifecycle.change('inactive');
  await show(clip);
  await expect.poll(() => events).toContain('onInit');
  expect(getPlayers().map(({ paused }) => paused)).toEqual([true]);
  lifecycle.change('resumed');
  await expect.poll(() => events).toContain('onStart');
});

/** A second of silence. */
const sound = () => {
  const head = new Uint32Array([
    0x46464952, 8036, 0x45564157, 0x20746d66, 16, 0x10001, 8000, 8000, 0x80001, 0x61746164, 8000,
  ]);
  return new Blob([head, new Uint8Array(8000).fill(128)]);
};

// The second column is a part of the logged reason, and the third makes the file. Without a maker
// the path stays empty.
test.each([
  ['is missing', 'NotFoundError', undefined],
  ['is no video', 'DEMUXER_ERROR', () => new Blob(['text'])],
  ['has only a sound', 'no picture', sound],
])('a file that %s gives an error, and a retry a new player', async (_, reason, make) => {
  const getPlayers = followPlayers();
  const log = vi.spyOn(console, 'info').mockReturnValue();
  const path = `${folders.temporary}/1.mp4`;
  await files.delete(path);
  if (make) await files.write(path, make());
  await show({ url: path, dataSourceType: 'file' });
  await expect.element(errorView).toBeVisible();
  // Exactly one line may be logged for each failure.
  expect(log.mock.calls).toEqual([[expect.stringContaining(reason)]]);
  expect(events.at(-1)).toBe('onError');

  // A playable file takes the place of the bad one at the same path, so the retry can succeed.
  await files.write(path, await (await fetch('/packages/user/assets/welcome.mp4')).blob());
  await retry.click();
  await expect.element(errorView).not.toBeVisible();
  await expect.poll(() => manager.store.state.playerState).toBe('started');
  // The failed player has lost its `src` and no longer counts, so this one is new.
  expect(getPlayers()).toHaveLength(1);
  await files.delete(path);
});

test('an address that can not be found gives an error, and so does one that sends nothing', async () => {
  vi.spyOn(console, 'info').mockReturnValue();
  vi.stubEnv('VITE_STORAGE_HOSTS', 'videos.example.org');
  // Only intervals are faked: timeouts go on, and the test decides when the wait for data is over.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  onTestFinished(() => void vi.useRealTimers());
  await show({ url: 'https://videos.example.org/1.mp4', dataSourceType: 'network' });
  await expect.element(errorView).toBeVisible();
  // The first error view has to go, or the checks below would find it instead of the second.
  manager.destroy();
  await cleanup();

  const getPlayers = followPlayers();
  await show({ url: '/test?head=600000', dataSourceType: 'network' });
  // Each look that fails moves the clock on by the time until the next one.
  await expect.poll(() => getPlayers().length, { interval: 0 }).toBe(1);
  // Together with the 1000 below this makes 15 seconds without data. The error may come only with
  // the last of them.
  vi.advanceTimersByTime(14_000);
  // Lets a frame pass, so an error that came too early would be visible by now.
  await afterFrame();
  await expect.element(errorView).not.toBeVisible();
  vi.advanceTimersByTime(1000);
  await expect.element(errorView).toBeVisible();
  expect(getPlayers()).toEqual([]);
});

test('a video plays however long the phone needs for its file', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  onTestFinished(() => void vi.useRealTimers());
  const file = new File([await (await fetch('/packages/user/assets/welcome.mp4')).blob()], '1.mp4');
  // Gets its real content when the file is opened, which is why the test waits for that call
  // first.
  let provide = () => {};
  const open = vi.spyOn(files, 'open').mockReturnValue(
    new Promise((resolve) => {
      provide = () => resolve(file);
    }),
  );
  await show({ url: `${folders.temporary}/1.mp4`, dataSourceType: 'file' });
  await expect.poll(() => open).toHaveBeenCalled();
  // A minute is far more than the 15 seconds after which a silent address fails, yet opening a
  // file must not count as silence.
  vi.advanceTimersByTime(60_000);
  provide();
  await expect.poll(() => events).toEqual(['onInit', 'onStart']);
});

test('a playback can end at any moment, leaves no player, and tells its host once', async () => {
  const getPlayers = followPlayers();
  // The first round destroys the playback in the same turn that starts it, the others at some
  // point while it loads or plays.
  for (const wait of [undefined, 0, 1, 3, 10, 30, 100]) {
    create(clip).startPlay();
    if (wait !== undefined) await new Promise((resolve) => setTimeout(resolve, wait));
    manager.destroy();
    await expect.poll(() => events).toContain('onDestroy');
    // Polled, because a player that was still being made may be released a little later.
    await expect.poll(getPlayers).toEqual([]);
    expect(events.filter((event) => event === 'onDestroy')).toHaveLength(1);
  }
});

test('a media id has no address, and says so with a code', async () => {
  // No media service is set here, so the manager fails with -2 in its constructor, before the view
  // is rendered.
  await show({ url: '7', dataSourceType: 'kelo' });
  await expect.element(screen.getByText('播放出错，刷新重试(-2)')).toBeVisible();
  await retry.click();
  // With neither an address nor a controller to ask, a retry doesn't go back to preparing, and the
  // error stays.
  expect(manager.store.state.playerState).toBe('error');
});
