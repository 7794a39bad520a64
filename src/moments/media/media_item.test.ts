import { afterEach, expect, test } from 'vitest';
import { device } from '../../platform/device';
import { connectTestHost } from '../../platform/test_host';
import { MediaItem } from './media_item';
import { MomentItem } from './moment_item';

afterEach(() => device.change({ os: 'android' }));

test('a copied moment has its own id, shares no media, and forgets what a scan has found out', () => {
  const media = MediaItem.fromJson({
    path: '/a.mp4',
    localIdAndroid: 7,
    media_type: 3,
    thumbnail_info: { thumbnail: '/a.jpg', width: 3, height: 4 },
    upload_info: { record_id: '1', state: 0, thumbnail_upload_info: { record_id: '2' } },
  });
  media.babyProd = 0.9;
  const moment = MomentItem.buildMoment(1000);
  moment.medias = [media];
  const copy = moment.clone();
  expect(copy.momentId).not.toBe(moment.momentId);
  expect(copy.medias[0]?.toJson()).toEqual(media.toJson());
  expect(copy.medias[0]).toMatchObject({ babyProd: 0, ratio: 0.75 });
  if (media.uploadInfo) media.uploadInfo.state = 3;
  expect(copy.medias[0]?.uploadInfo?.state).toBe(0);
});

test.each([
  [{}, 1],
  [{ width: 1920, height: 1080, media_type: 3, thumbnail_info: { width: 0, height: 0 } }, 16 / 9],
  [{ width: 2, height: 1, media_type: 1, thumbnail_info: { width: 1, height: 2 } }, 2],
])('%j is that wide for its height: %d', (json, ratio) => {
  expect(MediaItem.fromJson(json).ratio).toBe(ratio);
});

test('an iPhone writes a small picture when asked, and then the media has another one to show', async () => {
  device.change({ os: 'ios' });
  const asked: unknown[] = [];
  connectTestHost().handle('jux_media_plugin', (method, args) => {
    asked.push([method, args]);
    return { media: { path: '/small.jpg' } };
  });
  const photo = MediaItem.of({ localIdentifier: 'A/1', mediaType: 1 });
  expect(photo.mediaItemKey).toBe('A/1false');
  void photo.checkLoadThumbnailMedia();
  await expect.poll(() => photo.path).toBe('/small.jpg');
  void photo.checkLoadThumbnailMedia();
  expect(photo.mediaItemKey).toBe('A/1true');
  expect(asked).toEqual([['loadThumbnailMedia', { imageKey: 'A/1' }]]);
});
