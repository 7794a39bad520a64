import { beforeEach, expect, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { FamilyItem } from '../../family/family_item';
import { TestServer } from '../../family/test_server';
import { momentNotifier } from '../../moments/engine/moment_notifier';
import { openMomentModel } from '../../moments/engine/moment_stores';
import { FeedItem, MomentStatus } from '../../moments/feed_item';
import { openedFamilies } from '../../moments/opened_families';
import { buildMoment, buildPhoto } from '../../moments/stores/test_moments';
import { UploadState } from '../../platform/host_api/upload_channel';
import { takeErrors } from '../../platform/test_errors';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import { showTestPage } from '../../toolkit/navigator/show_test_page';
import { Toast } from '../../ui/toast/toast';
import { followPlayers } from '../../video/test_videos';
import { VideoManager } from '../../video/video_manager';
import { galleryNotifier } from '../viewer/gallery_notifier';
import { MomentFlowGrid } from './moment_flow_grid';
import { findMomentMedia, getHeroTag } from './moment_media_info';

const { Started, Failed } = UploadState;

beforeEach(() => {
  vi.spyOn(console, 'info').mockReturnValue();
  new TestServer();
});

function createMoment(count: number, status: number = MomentStatus.complete) {
  const thumbnails = Array.from({ length: count }, (_, index) => ({ index, src_file_type: 1 }));
  return FeedItem.fromJson({ id: '1', family_id: '7', status, thumbnails });
}

const showGrid = (feedItem: FeedItem, needRemindCount = true) =>
  render(
    <MomentFlowGrid
      feedItem={feedItem}
      currentUserId=""
      needRemindCount={needRemindCount}
      pageName="flow"
      onPlayNext={() => {}}
    />,
  );

test.each([
  [1, true, 1, 227, ''],
  [4, true, 4, 169, ''],
  [5, true, 5, 111, ''],
  [10, true, 9, 111, '1查看全部'],
  [10, false, 10, 111, ''],
])('a grid of %i medias, shortened: %s', async (count, isShortened, tiles, width, text) => {
  const { container } = await showGrid(createMoment(count), isShortened);
  const buttons = container.querySelectorAll('button');
  expect([buttons.length, buttons[0]?.offsetWidth]).toEqual([tiles, width]);
  expect(container.textContent).toBe(text);
});

test.each([true, false])(
  'a tap tells its media, and if the tile counts more: %s',
  async (isShortened) => {
    const thumbnails = Array.from({ length: 10 }, (_, index) => ({
      index,
      url: 'http://album.test/1',
    }));
    const feedItem = FeedItem.fromJson({ id: '1', status: MomentStatus.complete, thumbnails });
    const onMediaTap = vi.fn();
    await showTestPage(() => (
      <MomentFlowGrid
        feedItem={feedItem}
        currentUserId=""
        needRemindCount={isShortened}
        pageName="flow"
        onMediaTap={({ index }, isMore) => onMediaTap(index, isMore)}
      />
    ));
    for (const name of ['照片8', '照片9']) {
      await screen.getByRole('button', { name }).click();
      appNavigator.popUntil('/');
    }
    expect(onMediaTap.mock.calls).toEqual([
      [7, false],
      [8, isShortened],
    ]);
  },
);

test('a photo of another phone is still to come, or lost once its moment is complete', async () => {
  const say = vi.spyOn(Toast, 'show').mockReturnValue();
  for (const status of [MomentStatus.preCreated, MomentStatus.complete]) {
    const grid = await showGrid(createMoment(1, status));
    await screen.getByRole('button', { name: '照片1' }).click();
    await grid.unmount();
  }
  expect(say.mock.calls).toEqual([['文件备份中'], ['文件备份失败，建议从本地重新备份']]);
});

test("the phone's own photo is known by its name, wherever the server has it now", async () => {
  const familyId = crypto.randomUUID();
  const photos = ['a', 'b'].map((id, index) =>
    Object.assign(buildPhoto(`/${id}`, index === 0 ? Started : Failed), { clientId: `me/${id}` }),
  );
  const model = await openMomentModel(familyId);
  await model.addMomentList([buildMoment(familyId, '1', photos)]);
  const card = FeedItem.fromJson({
    id: '1',
    family_id: familyId,
    status: MomentStatus.preCreated,
    thumbnails: ['me/b', 'you/1', 'me/a'].map((client_id) => ({ client_id, src_file_type: 1 })),
  });
  const medias = [0, 1, 2].map((place) => findMomentMedia(card, place, 100));
  expect(medias.map((media) => [media?.mediaItem?.path, media?.backup])).toEqual([
    ['/b', 'failed'],
    [undefined, 'running'],
    ['/a', 'running'],
  ]);
});

test("a card from the last start gets the phone's own photos once they are known", async () => {
  const familyId = crypto.randomUUID();
  const card = FeedItem.fromJson({
    id: '1',
    family_id: familyId,
    status: MomentStatus.preCreated,
    thumbnails: ['me/a', 'you/1'].map((client_id) => ({ client_id, src_file_type: 1 })),
  });
  const { container } = await showGrid(card);
  const countMissing = () => container.querySelectorAll('img').length;
  expect(countMissing()).toBe(0);

  const model = await openMomentModel(familyId);
  const photo = Object.assign(buildPhoto('/a'), { clientId: 'me/a' });
  await model.addMomentList([buildMoment(familyId, '1', [photo])]);
  openedFamilies.add([familyId]);
  // Only that of the other phone is missing.
  await expect.poll(countMissing).toBe(1);
});

test('an open photo goes back into its tile, also once another phone has moved it', () => {
  const getTags = (names: string) => {
    const thumbnails = [...names].map((client_id) => ({ client_id }));
    const card = FeedItem.fromJson({ id: '1', thumbnails });
    return thumbnails.map((_, place) => getHeroTag('flow', card, place));
  };
  expect(getTags('ba')).toEqual(getTags('ab').reverse());
});

test('a deletion that breaks off gives the viewer back, one on another phone closes it', async () => {
  const say = vi.spyOn(Toast, 'show').mockReturnValue();
  const server = new TestServer();
  server.answers['GET /1/vog/moment/detail'] = { status: 200, data: { id: 5 } };
  const url = 'http://album.test/1';
  const thumbnails = [1, 2].map((index) => ({ index, src_file_type: 1, url }));
  const feedItem = FeedItem.fromJson({
    id: '1',
    family_id: '7',
    status: MomentStatus.complete,
    thumbnails,
  });
  const familyItem = FamilyItem.of({ groupType: 'parent' });
  await showTestPage(() => (
    <MomentFlowGrid
      {...{ familyItem, feedItem }}
      currentUserId=""
      needRemindCount
      pageName="flow"
    />
  ));
  const press = (name: string) => screen.getByRole('button', { name, exact: true }).click();
  for (const name of ['照片2', '更多', '删除', '确定']) await press(name);
  await expect.poll(() => say).toHaveBeenCalledWith('删除失败，请重试~');
  await expect.element(screen.getByRole('dialog', { name: '删除中' })).not.toBeInTheDocument();
  expect(takeErrors()).toEqual([expect.any(TypeError)]);

  // The question goes, too: there is nothing left to delete.
  for (const name of ['更多', '删除']) await press(name);
  momentNotifier.onMomentDelete('7', '1');
  expect(say).toHaveBeenLastCalledWith('此记录已被删除');
  expect(appNavigator.top?.name).toBe('/');
});

test('a video that is deleted while it plays leaves no player to the next one', async () => {
  const getPlayers = followPlayers();
  const play_url = new URL('/packages/user/assets/welcome.mp4', location.href).href;
  const createCard = (names: string) =>
    FeedItem.fromJson({
      id: '1',
      thumbnails: [...names].map((client_id, index) => ({
        index,
        src_file_type: 3,
        client_id,
        url: 'http://album.test/1',
      })),
      videos: [...names].map((_, index) => ({ index, play_url })),
    });
  const show = (feedItem: FeedItem) => (
    <MomentFlowGrid
      feedItem={feedItem}
      currentUserId=""
      needRemindCount
      pageName="flow"
      onPlayNext={() => {}}
    />
  );
  const card = createCard('ab');
  const { rerender } = await render(show(card));
  momentNotifier.onVideoItemShowAutoPlay(card, 0);
  await expect.poll(getPlayers).toHaveLength(1);
  await rerender(show(createCard('b')));
  await expect.poll(getPlayers).toEqual([]);
});

test('the button of a video that can not play tries again, and opens no viewer', async () => {
  const retry = vi.spyOn(VideoManager.prototype, 'retry');
  const play_url = new URL('/missing.mp4', location.href).href;
  const thumbnails = [{ index: 0, src_file_type: 3, url: 'http://album.test/1' }];
  const card = FeedItem.fromJson({ id: '1', thumbnails, videos: [{ index: 0, play_url }] });
  await showGrid(card);
  momentNotifier.onVideoItemShowAutoPlay(card, 0);
  await screen.getByRole('button', { name: '刷新重试' }).click();
  expect(retry).toHaveBeenCalledOnce();
  expect(galleryNotifier.isOpen).toBe(false);
});
