import { expect, test } from 'vitest';
import { BaseItem } from '../feed/base_item';
import { FeedImage, FeedItem, MomentStatus } from './feed_item';

test('moments are ordered by rank as a number, and those without one come last', () => {
  const ranks = ['9', undefined, '9223372036854775807', 'none', '10', '9223372036854775806'];
  const sorted = ranks.map((rank) => FeedItem.of({ rank })).sort(FeedItem.itemCompareTo);
  expect(sorted.map(({ rank }) => rank)).toEqual([
    '9223372036854775807',
    '9223372036854775806',
    '10',
    '9',
    undefined,
    'none',
  ]);
});

test('a copy is a moment with pictures of its own, and a plain reader finds the common part', () => {
  const moment = FeedItem.fromJson({
    id: '1',
    status: MomentStatus.complete,
    thumbnails: [{ fid: 'a', url: 'b' }, null],
  });
  const copy = moment.clone();
  expect(copy).toEqual(moment);
  expect(copy.thumbnails?.[0]).toBeInstanceOf(FeedImage);
  expect(copy.thumbnails).not.toBe(moment.thumbnails);
  expect(Object.keys(moment.toJson()).slice(0, 6)).toEqual([
    'status',
    'family_id',
    'data_source',
    'last_interaction_time',
    'revision',
    'id',
  ]);
  expect(BaseItem.fromJson(moment.toJson()).thumbnails?.[0]?.url).toBe('b');
});

test.each([
  [undefined, [{ type: 'like', users: [{ id: '7' }] }]],
  [[{ type: 'share' }], [{ type: 'share' }, { type: 'like', users: [{ id: '7' }] }]],
  [[{ type: 'like', count: 3, users: [] }], [{ type: 'like', count: 3, users: [{ id: '7' }] }]],
])('with %j a like shows', (interactives, expected) => {
  const moment = FeedItem.fromJson({ interactives });
  moment.insertLikeList(
    FeedItem.fromJson({ interactives: expected }).interactives?.at(-1)?.users ?? [],
  );
  expect(moment).toEqual(FeedItem.fromJson({ interactives: expected }));
});

test('a media is saved under its day and id, and loaded once the server has its file', () => {
  const moment = FeedItem.fromJson({
    publish_time: Date.parse('2021-05-03T00:30+08:00'),
    thumbnails: [
      { index: 4, src_file_type: 1, fid: '0123cd34ef56', format: 'image/png', url: '/photo' },
      { index: 7, src_file_type: 3, fid: 'cover', format: 'image/jpeg', url: '/cover' },
      { index: 5, src_file_type: 3 },
      { index: 6, src_file_type: 1 },
    ],
    videos: [
      { index: 4, fid: 'none', play_url: '/none' },
      { index: 7, fid: 'short', format: 'video/quicktime', play_url: '/video' },
    ],
  });
  const places = [0, 1, 2, 3];
  expect(places.map((place) => moment.downloadSrcName(place))).toEqual([
    'IMG_20210503_cd34ef56.png',
    'VID_20210503_short.mov',
    'VID_20210503_',
    'IMG_20210503_.jpg',
  ]);
  expect(places.map((place) => moment.getCloudFileUrl(place))).toEqual([
    '/photo',
    '/video',
    '',
    '',
  ]);
  expect(moment.getCloudImageFileUrl(1)).toBe('/cover');
  expect(moment.hasCloudFileSrc(4)).toBe(false);
});
