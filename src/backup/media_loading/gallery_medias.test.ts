/*
 * Checks how GalleryMedias pages through the phone's photos, against a plugin whose two calls are
 * replaced. The replacements read the list and the count at the time of each call, so a test can
 * make them disagree or change them before it loads. The start of each batch is recorded, which
 * shows when the gallery asks and when it keeps still.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { GalleryItem } from '../../platform/host_api/gallery_channel';
import { JuxMediaPlugin } from '../../shell/plugins/jux_media_plugin';
import { GalleryMedias } from './gallery_medias';

/** What the phone lists, the newest first, and how many it says there are. */
let listed: object[];
let count: number;
/** Where the batches began that the phone was asked for. */
let asked: number[];

beforeEach(() => {
  asked = [];
  vi.spyOn(JuxMediaPlugin, 'getMediasCount').mockImplementation(async () => ({
    result: 'success',
    count,
  }));
  vi.spyOn(JuxMediaPlugin, 'loadRecentMedias').mockImplementation(
    async ({ index = 0, maxCount = 0 } = {}) => {
      asked.push(index);
      const medias = listed.slice(index, index + maxCount) as GalleryItem[];
      return { result: 'success', medias };
    },
  );
});

/**
 * The id equals the place in the list, so a gap or a repeat shows in the ids alone.
 */
const listPhotos = (length: number) => Array.from({ length }, (_, id) => ({ id, path: `/${id}` }));

async function open(length: number, total = length) {
  listed = listPhotos(length);
  count = total;
  const gallery = new GalleryMedias();
  await gallery.load();
  return gallery;
}

test('the next batch is asked for shortly before it is needed, up to the last photo', async () => {
  const gallery = await open(200);
  // Of 80 medias 60 still lie ahead of place 20, which is just enough. Place 21 leaves 59.
  await gallery.showPlace(20);
  expect(asked).toEqual([0]);
  // The second call finds a batch under way and merely leaves its place. When 160 medias are
  // there, only 50 lie ahead of 110, so the first call goes on to the batch at 160.
  await Promise.all([gallery.showPlace(21), gallery.showPlace(110)]);
  expect(asked).toEqual([0, 80, 160]);
  await gallery.showPlace(199);
  expect(asked).toHaveLength(3);
  expect(gallery.state.medias.map(({ id }) => id)).toEqual(listed.map((_, id) => id));
});

test('photos without a path count if the phone can name them, and no photo comes twice', async () => {
  listed = [
    ...listPhotos(78),
    { id: 78 },
    { id: 79, localIdentifier: '79/L0' },
    { id: 80, path: '/80' },
  ];
  count = listed.length;
  const gallery = new GalleryMedias();
  await gallery.load();
  // The first batch read 80 but kept 79, as id 78 has neither path nor identifier. The next one
  // must begin at 80, the number read: beginning at 79 would bring id 79 twice.
  await gallery.showPlace(78);
  expect(gallery.state.medias.slice(77).map(({ id }) => id)).toEqual([77, 79, 80]);
  expect(gallery.state.total).toBe(80);
});

test('a batch that fails is asked for again when the user goes on', async () => {
  const gallery = await open(100);
  vi.mocked(JuxMediaPlugin.loadRecentMedias).mockResolvedValueOnce({ result: 'denied' });
  // A refused batch leaves the number read at 80 and the status at ready, so the next call asks
  // for the same batch.
  await gallery.showPlace(40);
  expect(gallery.state.medias).toHaveLength(80);
  await gallery.showPlace(44);
  expect(gallery.state.medias).toHaveLength(100);
});

test('a batch without photos is the end, however many there should be', async () => {
  const gallery = await open(80, 300);
  // The empty batch lowers the total from 300 to 80, and that keeps the second call from asking
  // again.
  await gallery.showPlace(79);
  await gallery.showPlace(79);
  expect(asked).toEqual([0, 80]);
  expect(gallery.state).toMatchObject({ status: 'ready', total: 80 });
  expect((await open(0, 5)).state).toMatchObject({ status: 'ready', total: 0 });
});

test.each(['getMediasCount', 'loadRecentMedias'] as const)(
  'after %s has failed, the user can try again',
  async (method) => {
    listed = listPhotos(3);
    count = 3;
    vi.mocked(JuxMediaPlugin[method]).mockResolvedValueOnce({ result: 'denied' });
    const gallery = new GalleryMedias();
    await gallery.load();
    expect(gallery.state.status).toBe('failed');
    await gallery.load();
    expect(gallery.state).toMatchObject({ status: 'ready', total: 3 });
  },
);
