import { beforeEach, expect, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { TestServer } from '../../family/test_server';
import { openMomentModel } from '../../moments/engine/moment_stores';
import { FeedItem } from '../../moments/feed_item';
import { buildMoment, buildPhoto } from '../../moments/stores/test_moments';
import { Toast } from '../../ui/toast/toast';
import { MomentFlowGrid } from './moment_flow_grid';
import { findMomentMedia } from './moment_media_info';

beforeEach(() => {
  vi.spyOn(console, 'info').mockReturnValue();
  new TestServer();
});

function createMoment(count: number, status = 1) {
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

test('a photo of another phone is still to come, or lost once its moment is complete', async () => {
  const say = vi.spyOn(Toast, 'show').mockReturnValue();
  for (const status of [2, 1]) {
    const grid = await showGrid(createMoment(1, status));
    await screen.getByRole('button', { name: '照片1' }).click();
    await grid.unmount();
  }
  expect(say.mock.calls).toEqual([['文件备份中'], ['文件备份失败，建议从本地重新备份']]);
});

test("the phone's own photo is known by its name, wherever the server has it now", async () => {
  const familyId = crypto.randomUUID();
  const photos = ['a', 'b'].map((id, index) =>
    Object.assign(buildPhoto(`/${id}`, index === 0 ? 1 : -1), { clientId: `me/${id}` }),
  );
  const model = await openMomentModel(familyId);
  await model.addMomentList([buildMoment(familyId, '1', photos)]);
  const card = FeedItem.fromJson({
    id: '1',
    family_id: familyId,
    status: 2,
    thumbnails: ['me/b', 'you/1', 'me/a'].map((client_id) => ({ client_id, src_file_type: 1 })),
  });
  const medias = [0, 1, 2].map((place) => findMomentMedia(card, place, 100));
  expect(medias.map((media) => [media?.mediaItem?.path, media?.backup])).toEqual([
    ['/b', 'failed'],
    [undefined, 'running'],
    ['/a', 'running'],
  ]);
});
