/*
 * Runs the download widget against a test host, from the event that asks for a download to the
 * message the user sees. Toasts and reported results are collected in two arrays that are emptied
 * before each test, so a test can check both what was said and what was counted. The cases cover
 * how a download finishes, what ends it early, and when the user is asked about mobile data.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { FeedItem } from '../../moments/feed_item';
import { files } from '../../platform/files';
import { PermissionStatus } from '../../platform/host_api/phone_channel';
import { network } from '../../platform/network';
import { takeErrors } from '../../platform/test_errors';
import { connectTestHost } from '../../platform/test_host';
import { eventBus } from '../../shell/events/event_bus';
import { JuxMediaPlugin } from '../../shell/plugins/jux_media_plugin';
import { showTestPage } from '../../toolkit/navigator/show_test_page';
import { Toast } from '../../ui/toast/toast';
import { ShowBigImageStat } from '../viewer/show_big_image_stat';
import { GalleryInteractionWidget } from './gallery_interaction_widget';
import { VogDownloaderManager } from './vog_downloader_manager';

let messages: string[];
let results: boolean[];

// The function returned at the end runs after each test and brings the network back to wifi, so a
// test that changed it doesn't affect the next.
beforeEach(() => {
  messages = [];
  results = [];
  vi.spyOn(console, 'info').mockReturnValue();
  vi.spyOn(Toast, 'show').mockImplementation((message) => void messages.push(message));
  vi.spyOn(ShowBigImageStat, 'statDownloadResult').mockImplementation(
    (isSuccess) => void results.push(isSuccess),
  );
  const phone = connectTestHost();
  phone.handle('host', () => PermissionStatus.granted);
  phone.handle('jux_ulog_plugin', () => null);
  return () => network.change('wifi');
});

/** A moment with the same file in each place, which the server sends as the query says. */
function createMoment(query: Record<string, string> | undefined, src_file_type = 1) {
  // Without a query the media has no address, as when the server has no file yet.
  const address = query && `/test?${new URLSearchParams(query)}`;
  const places = [0, 1].map((index) => ({ index, fid: `${index}-${crypto.randomUUID()}` }));
  return FeedItem.fromJson({
    id: '1',
    publish_time: Date.UTC(2021, 4, 3),
    thumbnails: places.map((place) => ({ ...place, src_file_type, url: address })),
    videos: places.map((place) => ({ ...place, play_url: address })),
  });
}

const getPath = (moment: FeedItem) =>
  `${VogDownloaderManager.getSaveDir()}/${moment.downloadSrcName(0)}`;
const tapDownload = (currentIndex = 0) =>
  eventBus.emit('GALLERY_INTERACTION_DOWNLOAD', { feedItemId: '1', currentIndex });
const ring = screen.getByRole('progressbar', { name: '下载进度' });

const whole = { body: '小禾' };
/**
 * The pause keeps the download running long enough to be ended midway.
 */
const slow = { body: '小禾', pause: '8000' };

// A case without an answer fails before the album is asked. An answer of `null` counts as saved,
// since only a `result` of false means refusal.
test.each([
  ['a photo', whole, 1, async () => null, '图片已保存至$path'],
  ['a video', whole, 3, async () => ({ result: true }), '视频已保存至$path'],
  ['an album that is full', whole, 1, async () => ({ result: false }), '图片下载失败，请重试~'],
  ['an album that breaks', whole, 3, () => Promise.reject('broken'), '视频下载失败，请重试~'],
  ['a file that has gone', { ...whole, status: '404' }, 1, undefined, '文件下载失败'],
  ['a file that never came', undefined, 1, undefined, '文件下载失败'],
])('%s', async (_, query, type, answer, message) => {
  const save = vi.spyOn(JuxMediaPlugin, 'saveToAlbum');
  if (answer) save.mockImplementation(answer);
  const moment = createMoment(query, type);
  const path = getPath(moment);
  await render(<GalleryInteractionWidget feedItem={moment} currentIndex={0} />);
  tapDownload();
  await expect.poll(() => messages).toEqual([message.replace('$path', path)]);
  // The result tells whether the download worked, not the album: it is true even when the album is
  // full or breaks.
  expect(results).toEqual([Boolean(answer)]);
  expect(save.mock.calls).toEqual(answer ? [[path, type === 1]] : []);
  // The downloaded file stays when the album refuses it, while a failed download leaves none.
  expect(await files.readText(path)).toBe(answer && '小禾');
  await expect.element(ring).not.toBeInTheDocument();
  if (message.startsWith('视频下载失败')) expect(takeErrors()).toEqual(['broken']);
});

test.each([
  ['the next page', '', 'show next'],
  ['another media in its place', '', 'delete'],
  ['no viewer', '', 'leave'],
  ['a viewer that closes', '已取消本次下载', 'close'],
  ['no network', '网络不稳定，已取消本地下载', 'none'],
  ['a network that costs', '网络不稳定，已取消本地下载', 'mobile'],
])('what runs ends with %s, and nothing else does', async (_, message, end) => {
  const moment = createMoment(slow);
  const build = (index: number) => (
    <GalleryInteractionWidget feedItem={moment} currentIndex={index} />
  );
  const start = vi.spyOn(VogDownloaderManager, 'enqueue');
  const { rerender, unmount } = await render(build(0));
  const close = () =>
    eventBus.emit('GALLERY_INTERACTION_DOWNLOAD_CLOSE', { feedItemId: '1', currentIndex: 0 });
  // Nothing runs yet, so closing the viewer and losing the network must pass without a message.
  close();
  network.change('none');
  network.change('wifi');
  // Asks for a page that isn't in sight, which the widget ignores.
  tapDownload(1);
  expect(messages).toEqual([]);

  tapDownload();
  await expect.element(ring).toBeVisible();
  // A tap during a download must not start a second one.
  tapDownload();
  if (end === 'show next') await rerender(build(1));
  else if (end === 'leave') await unmount();
  else if (end === 'close') close();
  else if (end === 'none' || end === 'mobile') network.change(end);
  else {
    // The second media moves to index 0. The index stays the same, so only the changed media can
    // end the download.
    moment.thumbnails?.shift();
    await rerender(build(0));
  }
  // Whatever the phone is asked after the second tap has its answer before this.
  await JuxMediaPlugin.resetMediaCache().catch(() => {});
  expect(start).toHaveBeenCalledOnce();
  await expect.poll(() => results).toEqual([false]);
  // Only a closing viewer or a lost network is announced; the other ends are silent.
  expect(messages).toEqual(message ? [message] : []);
  expect(await files.readText(getPath(moment))).toBeUndefined();
});

// The user's agreement is kept in a module variable that nothing resets. This test has to come
// after the one above, whose `mobile` case would otherwise let the download go on.
test('the user is asked once whether a download may cost something, and not without a network', async () => {
  const moment = createMoment(whole);
  vi.spyOn(JuxMediaPlugin, 'saveToAlbum').mockResolvedValue(null);
  await showTestPage(() => <GalleryInteractionWidget feedItem={moment} currentIndex={0} />);
  network.change('none');
  tapDownload();
  // `splice` also empties the list, so the checks below see only new messages.
  expect(messages.splice(0)).toEqual(['下载失败，请检查网络后再试~']);

  network.change('mobile');
  // Refusing is not remembered, so the second tap asks again; agreeing starts the download at
  // once.
  for (const answer of ['取消', '确定']) {
    tapDownload();
    await expect.element(screen.getByText('当前为移动网络将使用流量下载')).toBeVisible();
    expect(messages).toEqual([]);
    await screen.getByRole('button', { name: answer }).click();
  }
  await expect.poll(() => messages).toHaveLength(1);
  tapDownload();
  // One result is from the agreed download and one from the last tap, which went ahead without a
  // question. The refused tap counts for nothing.
  await expect.poll(() => results).toEqual([true, true]);
});
