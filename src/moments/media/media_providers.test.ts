import { afterEach, beforeEach, expect, onTestFinished, test } from 'vitest';
import { device } from '../../platform/device';
import { files } from '../../platform/files';
import { folders } from '../../platform/folders';
import { MediaType } from '../../platform/host_api/gallery_channel';
import { connectTestHost } from '../../platform/test_host';
import { MediaItem } from './media_item';
import { MediaProvider } from './media_provider';
import { TextureMediaProvider } from './texture_media_provider';
import { ThumbnailInfo } from './thumbnail_info';

/** The server's copy is 7 pixels wide. */
const url = `data:image/svg+xml,${encodeURIComponent('<svg xmlns="http://www.w3.org/2000/svg" width="7" height="7"/>')}`;

const getPath = (name: string) => `${folders.temporary}/${name}.png`;

async function write(name: string, width: number) {
  const canvas = new OffscreenCanvas(width, 1);
  canvas.getContext('2d');
  await files.write(getPath(name), await canvas.convertToBlob());
}

/** How wide the picture is that a page gets to show. */
async function measure(provider: MediaProvider) {
  onTestFinished(provider.subscribe(() => {}));
  const image = new Image();
  await expect.poll(() => provider.src).toBeTruthy();
  image.src = provider.src ?? '';
  await image.decode();
  return image.naturalWidth;
}

function showCover(path: string) {
  const video = MediaItem.of({ mediaType: MediaType.video, path });
  const provider = new TextureMediaProvider(video, undefined);
  return { provider, leave: provider.subscribe(() => {}) };
}

beforeEach(() => {
  const host = connectTestHost();
  host.handle('jux_baseframework_plugin', (_method, args) => (args as { url: string }).url);
  host.handle('jux_media_plugin', (method) =>
    method === 'loadThumbnail'
      ? { result: 'success', thumbnail: getPath('small'), width: 2, height: 1 }
      : { media: { path: getPath(method === 'loadThumbnailMedia' ? 'small' : 'whole') } },
  );
});

afterEach(() => device.change({ os: 'android' }));

test.each(['android', 'ios'] as const)(
  'the picture comes from the phone, and once it is gone there, from the server (%s)',
  async (os) => {
    device.change({ os });
    await Promise.all([write('small', 2), write('whole', 3)]);
    const find = (name: string, source: object = {}) => {
      const path = getPath(os === 'ios' ? 'small' : 'whole');
      const mediaItem = MediaItem.of({ mediaType: MediaType.photo, path, localIdentifier: name });
      return new MediaProvider({ mediaItem, ...source });
    };
    expect(await measure(find('a', { scale: 2 }))).toBe(2);
    expect(await measure(find('b', { scale: 3, isOrigin: true, url }))).toBe(3);
    await Promise.all([files.delete(getPath('small')), files.delete(getPath('whole'))]);
    expect(await measure(find('c', { url }))).toBe(7);
  },
);

const cleared = { thumbnailInfo: ThumbnailInfo.of({ thumbnail: getPath('cleared') }) };

test.each([
  ['what its gallery lists without a file', 'ios', { mediaType: MediaType.photo }],
  ['a video without a cover', 'ios', { mediaType: MediaType.video }],
  ['a photo', 'ios', { mediaType: MediaType.photo, path: getPath('cleared') }],
  ['a cover', 'ios', { mediaType: MediaType.video, ...cleared }],
  ['a cover', 'android', { mediaType: MediaType.video, path: '/a.mp4', ...cleared }],
] as const)(
  'a phone makes the small picture that it lacks, also once it has cleared it: %s (%s)',
  async (_what, os, values) => {
    device.change({ os });
    await write('small', 2);
    const media = MediaItem.of({ localIdentifier: 'a', width: 4, height: 3, ...values });
    const source = await new TextureMediaProvider(media, undefined).dataSourceFromProvider();
    expect(source).toMatchObject({ uri: `file://${getPath('small')}` });
  },
);

test('an iPhone copies a whole photo once more if it has cleared the copy', async () => {
  device.change({ os: 'ios' });
  await write('whole', 3);
  const mediaItem = MediaItem.of({
    mediaType: MediaType.photo,
    localIdentifier: 'a',
    originalMediaPath: getPath('cleared'),
  });
  expect(await measure(new MediaProvider({ mediaItem, isOrigin: true, scale: 4 }))).toBe(3);
});

test('a texture shows a photo as a file in the asked size, and the server has its own', async () => {
  await Promise.all([write('small', 2), write('whole', 3)]);
  const media = { path: getPath('whole'), width: 3000, height: 4000 };
  const find = (mediaType: number, localSize?: number) =>
    new TextureMediaProvider(MediaItem.of({ ...media, mediaType }), url, {
      localSize,
    }).dataSourceFromProvider();
  expect(await find(MediaType.photo, 400)).toMatchObject({
    uri: `file://${getPath('whole')}`,
    targetWidth: 400,
    targetHeight: 533,
  });
  expect(await find(MediaType.video)).toMatchObject({ uri: `file://${getPath('small')}` });
  await files.delete(getPath('whole'));
  expect(await find(MediaType.photo, 400)).toEqual({ type: 'network', uri: url, blendMode: 5 });
});

test('a photo that is backed up keeps its picture, until it is gone from the phone', async () => {
  await write('whole', 3);
  const mediaItem = MediaItem.of({ mediaType: MediaType.photo, path: getPath('whole') });
  const before = new TextureMediaProvider(mediaItem, undefined);
  const leave = before.subscribe(() => {});
  await expect.poll(() => before.src).toBeTruthy();

  const after = new TextureMediaProvider(mediaItem, url);
  expect(after.src).toBe(before.src);
  leave();
  await files.delete(getPath('whole'));
  onTestFinished(after.subscribe(() => {}));
  expect(after.src).toBe(before.src);
  await expect.poll(() => after.src).toBe(url);
});

test('the phone is spared the pictures that only flew by', async () => {
  await write('small', 2);
  let asked = 0;
  connectTestHost().handle('jux_media_plugin', () => {
    asked++;
    return { result: 'success', thumbnail: getPath('small') };
  });
  for (let index = 0; index < 30; index++) showCover(`${index}`).leave();
  const { provider, leave } = showCover('in sight');
  onTestFinished(leave);
  await expect.poll(() => provider.src).toBeTruthy();
  // A few may have been on their way.
  expect(asked).toBeLessThan(10);
});

test('pictures that the phone never brings hold up no others', async () => {
  await write('small', 2);
  let asked = 0;
  connectTestHost().handle('jux_media_plugin', () =>
    ++asked > 3 ? { result: 'success', thumbnail: getPath('small') } : new Promise(() => {}),
  );
  const covers = Array.from({ length: 4 }, (_, index) => showCover(`lost ${index}`));
  for (const { leave } of covers) onTestFinished(leave);
  await expect.poll(() => covers.some(({ provider }) => provider.src)).toBe(true);
});
