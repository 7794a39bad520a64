/*
 * Opens the viewer in a browser and checks which videos play as pages are turned, deleted and
 * closed. `open` builds the pages and returns readers for the current players; since players load
 * and start late, the tests poll these readers instead of looking once. Pages reach the view
 * through an item builder that reads a shared list, so a test can change that list while the
 * viewer is open.
 */
import { expect, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { MediaItem } from '../../moments/media/media_item';
import { connectTestHost } from '../../platform/test_host';
import { showTestPage } from '../../toolkit/navigator/show_test_page';
import { followPlayers } from '../../video/test_videos';
import { galleryNotifier } from './gallery_notifier';
import { GalleryVideo } from './gallery_video';
import { ShowBigImgHelper } from './show_big_img_helper';

const clip = () => new URL('/packages/user/assets/welcome.mp4', location.href).href;

/** Opens the viewer with three videos, or with others, and follows what plays. */
async function open(clickIndex: number, videos: { playUrl: string; mediaItem?: MediaItem }[] = []) {
  connectTestHost().handle('host', () => null);
  vi.spyOn(console, 'info').mockReturnValue();
  const getPlayers = followPlayers();
  await showTestPage(() => <p>Below</p>);
  // The default pages share one clip and differ only in the query, so `getPlaying` can name a
  // player by what follows the question mark.
  const pages = videos.length
    ? videos
    : ['a', 'b', 'c'].map((name) => ({ playUrl: `${clip()}?${name}` }));
  const gallery = ShowBigImgHelper.openByBuilder({
    clickIndex,
    itemCount: pages.length,
    itemBuilder: (index) => ({
      child: (
        <GalleryVideo index={index} coverWidget={`Cover ${index}`} playUrl="" {...pages[index]} />
      ),
    }),
  });
  // A player counts as playing once it isn't paused and at least its metadata has loaded.
  const getPlaying = () =>
    getPlayers().map(({ src, paused, readyState }) => [
      src.split('?')[1],
      !paused && readyState > 0,
    ]);
  return { gallery, pages, getPlayers, getPlaying };
}

test('only the video in sight has a player, which plays again and again', async () => {
  const { gallery, pages, getPlayers, getPlaying } = await open(0);
  // Compares the whole list, so a player left over from another page fails it too.
  const expectOnly = (name: string) => expect.poll(getPlaying).toEqual([[name, true]]);
  // It can't wait until the viewer has come in. By itself the video covers this soon after.
  const cover = screen.getByText('Cover 0');
  await expect.element(cover).toBeInTheDocument();
  (cover.element() as HTMLElement).click();
  await expectOnly('a');
  const [page] = document.querySelectorAll('[aria-current]');
  await expect.poll(() => page?.querySelector('video')).not.toBeNull();
  // The spy still draws. It records the context of each call, which tells whether the first page's
  // own canvas was drawn on.
  const draw = vi.spyOn(CanvasRenderingContext2D.prototype, 'drawImage');
  const picture = page?.querySelector('canvas');
  // Its last picture goes out of sight with the page. The viewer may still settle on the first one.
  await expect.poll(() => galleryNotifier.hasEntered).toBe(true);
  const turnPage = () => {
    gallery.showPage(1);
    return draw.mock.contexts;
  };
  // Polling calls `showPage(1)` again and again. That does nothing while page 1 is in sight, and
  // turns the page once more if the viewer has gone back to page 0.
  await expect.poll(turnPage).toContain(picture?.getContext('2d'));
  await expectOnly('b');
  await expect.poll(() => picture?.width).toBe(0);
  gallery.showPage(0);
  await expectOnly('a');
  gallery.showPage(1);
  // The list must lose the page first, because the controller only splices `galleryItems`, which
  // isn't used here. Index 1 then stays in sight and means "c".
  pages.splice(1, 1);
  gallery.deleteCurrentImage();
  await expectOnly('c');

  const [player] = getPlayers();
  // A time below 5 after this jump shows that the video has begun again.
  if (player) player.currentTime = 9.9;
  await expect.poll(() => player?.currentTime).toBeLessThan(5);
  await expectOnly('c');
  gallery.close();
  await expect.poll(getPlaying).toEqual([]);
});

test.each(['', '/DCIM/gone.mp4'])(
  'a video that is gone from the phone says so: "%s"',
  async (playUrl) => {
    await open(0, [{ playUrl }]);
    await expect.element(screen.getByText('视频已删除或无法打开')).toBeVisible();
  },
);

// The answer comes only after the page has been left, when the lookup's signal should already have
// ended it.
test('a video whose page is left while its copy is fetched never plays', async () => {
  const mediaItem = MediaItem.of({ localIdentifier: 'a' });
  let answer = (_path: string) => {};
  const fetch = vi.spyOn(mediaItem, 'getVideoMediaInICloud').mockImplementation(
    () =>
      new Promise((resolve) => {
        answer = resolve;
      }),
  );
  const { gallery, getPlaying } = await open(0, [
    { playUrl: clip(), mediaItem },
    { playUrl: `${clip()}?b` },
  ]);
  await expect.element(screen.getByRole('progressbar', { name: '加载中' })).toBeVisible();
  expect(fetch).toHaveBeenCalledOnce();
  gallery.showPage(1);
  answer(`${clip()}?a`);
  await expect.poll(getPlaying).toEqual([['b', true]]);
  // The list is right before a late player could turn up, so it is read again after a pause.
  await new Promise((resolve) => setTimeout(resolve, 200));
  expect(getPlaying()).toEqual([['b', true]]);
});
