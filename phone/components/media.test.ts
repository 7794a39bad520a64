/*
 * Plays the app's part against a whole phone: calls go out through a Messenger joined to the phone
 * by a pair of ports, and the answers are compared with what the phone's gallery holds. A new
 * phone with photos allowed is made for each test, so changes to the gallery, the system or the
 * permission end with it. The media calls go through two helpers, one for raw answers and one that
 * turns a page into the app's own items.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { MediaItem } from '../../src/moments/media/media_item';
import { Messenger } from '../../src/platform/channels/messenger';
import { files } from '../../src/platform/files';
import { createPorts } from '../../src/platform/test_host';
import type { GalleryMedia } from '../gallery/gallery_media';
import { Phone } from '../phone';

let phone: Phone;
let app: Messenger;

beforeEach(() => {
  phone = new Phone();
  // Without this the service answers "denied" with no list, and the helper that reads pages would
  // fail on it.
  phone.settings.change({ photos: 'granted' });
  app = new Messenger();
  const [appPort, phonePort] = createPorts();
  app.connect(appPort);
  phone.app.connect(phonePort);
});

const ask = (method: string, args = {}) =>
  app.call('jux_media_plugin', method, args) as Promise<Record<string, unknown>>;

/**
 * A null start counts as 0 and so begins a new selection. The sample holds 300 medias, so 500 gets
 * them all in one call.
 */
async function load(filter: object, startIndex: number | null = null, expectCount = 500) {
  const page = await ask('loadMediasWithOption', { ...filter, startIndex, expectCount });
  return (page.medias as unknown[]).map((media) => MediaItem.fromJson(media));
}

test('pages follow each other, and leave out what the path says', async () => {
  const filter = { excludeLike: ['SCREENSHOT', 'no_kid'] };
  // The second call starts at 150 with the same filter, so it goes on in the selection that the
  // first one made.
  const pages = [await load(filter, 0, 150), await load(filter, 150, 150)].flat();
  const wanted = [...phone.gallery.medias].filter(({ path }) => path.includes('/Camera/'));
  expect(pages.map(({ path }) => path)).toEqual(wanted.map(({ path }) => path));
  // The index counts from 0: 149 with a count of 1 is the last item of the first page.
  const recent = await ask('loadRecentMedias', { ...filter, index: 149, maxCount: 1 });
  expect(recent.medias).toEqual([expect.objectContaining({ path: pages[149]?.path })]);
});

test('photos taken while the app reads its pages show when it begins anew', async () => {
  const first = await load({}, 0, 32);
  phone.gallery.takeChildPhotos(2);
  // A count between two pages must leave the selection alone that the app is reading.
  await ask('getMediasCount', { mediaTypes: [1] });
  const pages = [...first, ...(await load({}, 32))];
  // The 32 from before and the 268 that are left of the old selection make 300, without the two
  // new photos. Only a start at 0 selects anew and finds 302.
  expect(new Set(pages.map(({ id }) => id)).size).toBe(300);
  expect(await load({}, 0)).toHaveLength(302);
});

test('a filter lets through what reaches its bounds', async () => {
  const medias = [...phone.gallery.medias];
  // The gallery runs from new to old, so the start time is the later bound. Filters take seconds
  // while the medias have milliseconds, and the two medias that give the bounds must themselves
  // pass.
  const [newest, oldest] = [medias[20]?.dateAdded ?? 0, medias[60]?.dateAdded ?? 0];
  const filters: [object, (media: GalleryMedia) => boolean][] = [
    [
      { startTime: newest / 1000, endTime: oldest / 1000 },
      ({ dateAdded }) => dateAdded <= newest && dateAdded >= oldest,
    ],
    [{ detectPath: '/storage/emulated/0/DCIM/no_kid' }, ({ path }) => path.includes('/no_kid/')],
    [{ detectPath: '', startTime: null, minWidth: null }, () => true],
    [{ mediaTypes: [3] }, ({ mediaType }) => mediaType === 3],
    [{ minWidth: 1224, minHeight: 1632 }, ({ width, height }) => width >= 1224 && height >= 1632],
  ];
  for (const [filter, passes] of filters) {
    const count = medias.filter(passes).length;
    // A filter that matched nothing would let the comparisons below pass without showing anything.
    expect(count).toBeGreaterThan(0);
    expect(await ask('getMediasCount', filter)).toEqual({ result: 'success', count });
    expect(await load(filter)).toHaveLength(count);
  }
});

test('an Android app opens the photos themselves, and thumbnails of them and of videos', async () => {
  const [photo] = await load({ mediaTypes: [1] });
  const [video] = await load({ mediaTypes: [3] });
  const path = photo?.path ?? '';
  // The host is asked first: after its answer the photo can be read under its own path.
  expect(await app.call('host', 'openFile', { path })).toBe('');
  const { width, height } = await createImageBitmap(await files.open(path));
  expect(photo).toMatchObject({ width, height });
  // The service finds the video by its path alone.
  const thumbnail = { mediaId: video?.localIdAndroid, mediaPath: video?.path, mediaType: 3 };
  const answer = await ask('loadThumbnail', thumbnail);
  const picture = await createImageBitmap(await files.open(String(answer.thumbnail)));
  // The service works out the size from the video's own and doesn't measure the picture, so the
  // two have to be compared.
  expect(answer).toMatchObject({
    result: 'success',
    width: picture.width,
    height: picture.height,
    format: 'image/jpeg',
  });

  phone.gallery.setCount(0);
  // The thumbnail was made above, but the media is looked up first, so a file that is left over
  // doesn't count.
  expect(await ask('loadThumbnail', thumbnail)).toEqual({ result: 'failed' });
});

test('the gallery has folders to choose from', async () => {
  const list = (path: string) => app.call('host', 'listFolder', { path });
  expect(await list('/storage/emulated/0')).toEqual({ folders: ['DCIM', 'Pictures'], files: [] });
  // The gallery's order is by time and the folder's by name, hence the sorting below.
  const names = (await load({ detectPath: '/storage/emulated/0/DCIM/no_kid/' })).map(
    ({ displayName }) => displayName,
  );
  expect(await list('/storage/emulated/0/DCIM/no_kid')).toEqual({
    folders: [],
    files: names.sort(),
  });
});

test('an iPhone app has no paths, and gets copies in its own folder', async () => {
  phone.settings.change({ os: 'ios' });
  const [video] = await load({ mediaTypes: [3] });
  const { width, height } = video ?? {};
  // The cover is announced with the size of the video itself, before any picture of it is made.
  expect(video).toMatchObject({ path: undefined, thumbnailInfo: { width, height } });
  const imageKey = video?.localIdentifier;
  const original = await ask('loadOriginalMedia', { imageKey });
  const { path } = original.media as { path: string };
  expect((await files.open(path)).type).toBe('video/mp4');
  // Holds for the pictures asked for from now on. It limits the longer side, which would otherwise
  // be up to 1024.
  await ask('setThumbnailMaxSize', { size: 100 });
  const cover = await ask('saveMediaToFile', { imageKey });
  const picture = await createImageBitmap(await files.open(String(cover.path)));
  expect(Math.max(picture.width, picture.height)).toBe(100);
  for (const each of [path, cover.path]) expect(each).toContain('/Library/Caches/brennTemp/');

  phone.gallery.setCount(0);
  // Both calls keep the shape of their answer when the media has gone: they give no path instead
  // of failing.
  expect(await ask('saveMediaToFile', { imageKey })).toEqual({ path: '' });
  expect(await ask('loadOriginalMedia', { imageKey })).toEqual({ media: { path: '' } });
});

test('what the app saves to the album is there, and once', async () => {
  const path = '/storage/emulated/0/Download/a.jpg';
  const save = () => ask('saveToAlbum', { file_path: path, image: true });
  // Nothing has been written to the path yet. The gallery's rejection reaches the app as a plain
  // false.
  expect(await save()).toEqual({ result: false });
  const canvas = new OffscreenCanvas(4, 3);
  // Some browsers refuse to make a blob of a canvas that has no rendering context. Nothing needs
  // to be drawn, as only the size is checked.
  canvas.getContext('2d');
  await files.write(path, await canvas.convertToBlob({ type: 'image/jpeg' }));
  // Saving the same file again succeeds too, but must not add a second entry, which would come
  // next in the list.
  for (const _ of ['once', 'again']) expect(await save()).toEqual({ result: true });
  const [newest, next] = await load({});
  expect(newest).toMatchObject({ path, width: 4, height: 3, mimeType: 'image/jpeg' });
  expect(next?.path).not.toBe(path);
});

test('without permission the app learns nothing', async () => {
  phone.settings.change({ photos: 'denied' });
  for (const method of ['getMediasCount', 'loadMediasWithOption', 'loadRecentMedias']) {
    expect(await ask(method)).toEqual({ result: 'denied' });
  }
});

test('babies are recognised no faster than the app gets the photos that it shows', async () => {
  const events: string[] = [];
  app.handle('jux_kpx_plugin', () => void events.push('recognised'));
  const open = (path = '') => app.call('host', 'openFile', { path });
  const [other, video] = (await load({ mediaTypes: [3] })).slice(-2);
  // Only the next reading fails, which is the first opening below. A failed one must not hold up
  // what comes after it.
  vi.spyOn(phone.gallery, 'getFile').mockRejectedValueOnce(new Error('It is gone'));
  await open(other?.path);
  // Not awaited, so that the recognition is asked for while this opening is still under way.
  void open(video?.path).then(() => events.push('opened'));
  const call = { callbackId: 1, data: { mediaPath: other?.path, mediaSize: 512 } };
  await app.call('jux_kpx_plugin', 'detectBaby', call);
  await expect.poll(() => events).toHaveLength(2);
  expect(events).toEqual(['opened', 'recognised']);
});

test('a baby is recognised by what the sample shows, after the call has returned', async () => {
  const heard: unknown[] = [];
  app.handle('jux_kpx_plugin', (_, args) => void heard.push(args));
  const [child] = await load({ detectPath: '/storage/emulated/0/DCIM/Camera' });
  const [other] = await load({ detectPath: '/storage/emulated/0/DCIM/no_kid' });
  // The ids 0, 1 and 2 are also the number of answers heard before each call, so the check after
  // the call shows that its own answer is still to come.
  for (const [callbackId, mediaPath] of [child?.path, other?.path, '/gone.jpg'].entries()) {
    const call = { callbackId, data: { mediaPath, mediaSize: 512 } };
    expect(await app.call('jux_kpx_plugin', 'detectBaby', call)).toBe(null);
    expect(heard).toHaveLength(callbackId);
    await expect.poll(() => heard).toHaveLength(callbackId + 1);
  }
  const results = heard.map((answer) => {
    const { data } = answer as { data: { data: { result: number[]; totalCost: number } } };
    expect(data.data.totalCost).toBeGreaterThan(0);
    return data.data.result.map((probability) => probability >= 0.45);
  });
  // A path without a media still gets an answer, with a cost but no probabilities.
  expect(results).toEqual([[true], [false], []]);
});
