/*
 * Plays a real clip in the browser to check when an inline video starts, pauses, asks for the next
 * one and gives up its player. Nearly all checks go through followPlayers, whose list of video
 * elements shows both how many players exist and whether each one runs. The state of the viewer
 * and of the app is shared by the whole module, so the tests drive it directly and it has to be
 * reset between them.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { cleanup, render } from 'vitest-browser-react';
import { MediaItem } from '../../moments/media/media_item';
import { files } from '../../platform/files';
import { folders } from '../../platform/folders';
import { lifecycle } from '../../platform/lifecycle';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import { showTestPage } from '../../toolkit/navigator/show_test_page';
import { followPlayers } from '../../video/test_videos';
import { galleryNotifier } from '../viewer/gallery_notifier';
import { MomentVideo } from './moment_video';

const path = `${folders.temporary}/2.mp4`;
/**
 * Shared by the tests, but only the first one counts its calls.
 */
const onPlayNext = vi.fn();

afterEach(async () => {
  // The second test leaves the viewer open. A video that starts while it is open is paused at
  // once, so the next test would never see one play.
  if (galleryNotifier.isOpen) galleryNotifier.onBigImgExit();
  // The player goes before the file it plays is deleted.
  await cleanup();
  await files.delete(path);
});

const storeVideo = async () =>
  files.write(path, await (await fetch('/packages/user/assets/welcome.mp4')).blob());

/** Shows the video of a moment, which is on the server and also on this phone. */
async function show(localMedia: MediaItem | undefined, url = 'https://videos.example.org/1.mp4') {
  // Without a copy the address is the path of the stored file itself. With one it is a web
  // address, so the copy is asked for first.
  const getPlayers = followPlayers();
  await storeVideo();
  await render(
    <MomentVideo url={localMedia ? url : path} localMedia={localMedia} onPlayNext={onPlayNext} />,
  );
  return getPlayers;
}

/**
 * Gives one entry for each player, so [true] also proves that there is exactly one, and [] would
 * mean none. A player counts as playing only once it has loaded something.
 */
const isPlaying = (getPlayers: () => HTMLVideoElement[]) =>
  expect.poll(() => getPlayers().map(({ paused, readyState }) => !paused && readyState > 0), {
    interval: 10,
  });

test('an inline video pauses for the viewer and another app, and asks for the next one once', async () => {
  const getPlayers = await show(undefined);
  await isPlaying(getPlayers).toEqual([true]);
  galleryNotifier.onBigImgShow(0);
  await isPlaying(getPlayers).toEqual([false]);
  // Coming back to the app must not start the video behind the open viewer.
  lifecycle.change('paused');
  lifecycle.change('resumed');
  await isPlaying(getPlayers).toEqual([false]);
  galleryNotifier.onBigImgExit();
  await isPlaying(getPlayers).toEqual([true]);
  lifecycle.change('paused');
  await isPlaying(getPlayers).toEqual([false]);
  lifecycle.change('resumed');
  await isPlaying(getPlayers).toEqual([true]);

  expect(onPlayNext).not.toHaveBeenCalled();
  const [player] = getPlayers();
  // Skips to shortly before the end, which comes sooner than the limit of 15 seconds. The last
  // progress and the completion can both count as the end, yet only one call may follow.
  if (player) player.currentTime = 9.5;
  await expect.poll(() => player?.ended).toBe(true);
  await expect.poll(() => onPlayNext.mock.calls).toHaveLength(1);
  // Coming back after the end neither replays the video nor asks again.
  lifecycle.change('paused');
  lifecycle.change('resumed');
  await new Promise((resolve) => setTimeout(resolve, 400));
  expect(player?.ended).toBe(true);
  expect(onPlayNext).toHaveBeenCalledOnce();
});

test('the own copy of an iPhone is fetched first, and its cell may be gone by then', async () => {
  const media = MediaItem.of({ localIdentifier: 'a' });
  let answer: (path: string) => void = () => {};
  const fetch = vi.spyOn(media, 'getVideoMediaInICloud').mockImplementation(
    () =>
      new Promise((resolve) => {
        // Keeps the promise open, so that the test decides when the copy arrives.
        answer = resolve;
      }),
  );
  const getPlayers = await show(media);
  await expect.poll(() => fetch.mock.calls).toHaveLength(1);
  // The viewer has opened meanwhile.
  galleryNotifier.onBigImgShow(0);
  // The player is made only now, with the viewer already open, so it has to start paused.
  answer(path);
  await expect.poll(() => getPlayers().map(({ src }) => src.split(':')[0])).toEqual(['blob']);
  await isPlaying(getPlayers).toEqual([false]);

  await cleanup();
  await expect.poll(getPlayers).toEqual([]);
  const getLatePlayers = await show(media);
  await expect.poll(() => fetch.mock.calls).toHaveLength(2);
  await cleanup();
  // The copy arrives after the cell is gone: the aborted signal must keep a player from being
  // made.
  answer(path);
  // Gives a player that should not come the time to show up.
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(getLatePlayers()).toEqual([]);
});

test('without the own copy of an iPhone the stored video plays', async () => {
  const media = MediaItem.of({ localIdentifier: 'a' });
  vi.spyOn(media, 'getVideoMediaInICloud').mockRejectedValue(new Error('No copy'));
  const url = new URL('/packages/user/assets/welcome.mp4', location.href).href;
  const getPlayers = await show(media, url);
  await isPlaying(getPlayers).toEqual([true]);
  // The address is used as it is, not as a blob of a local file.
  expect(getPlayers()[0]?.src).toBe(url);
});

test('an inline video has no player while another page covers it', async () => {
  const getPlayers = followPlayers();
  await storeVideo();
  await showTestPage(() => <MomentVideo url={path} onPlayNext={onPlayNext} />);
  await isPlaying(getPlayers).toEqual([true]);
  const cover = appNavigator.push({ name: '/cover', view: () => 'Another page' });
  await expect.poll(getPlayers).toEqual([]);
  cover.close();
  await isPlaying(getPlayers).toEqual([true]);
});

test('of 200 inline videos, half of them closed while they load, only the last one keeps a player', async () => {
  const getPlayers = followPlayers();
  await storeVideo();
  const { rerender } = await render(<i />);
  // A new key each time removes the former video and aborts its signal. Even ones stay for 0 to 18
  // milliseconds, such as 14 for index 34, so they close at different stages of loading.
  for (let index = 0; index < 200; index++) {
    await rerender(<MomentVideo key={index} url={path} onPlayNext={onPlayNext} />);
    // Until it plays, or only for a moment.
    if (index % 2) await isPlaying(getPlayers).toEqual([true]);
    else await new Promise((resolve) => setTimeout(resolve, index % 20));
  }
  // Index 199 is odd and stays mounted, so one player is left.
  await isPlaying(getPlayers).toEqual([true]);
});
