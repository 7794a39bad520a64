import { expect, test } from 'vitest';
import { BaseItem } from '../feed/base_item';
import { FeedImage, FeedItem } from './feed_item';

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
    status: 1,
    thumbnails: [{ fid: 'a', url: 'b' }, null],
  });
  const copy = moment.clone();
  expect(copy).toEqual(moment);
  expect(copy.thumbnails?.[0]).toBeInstanceOf(FeedImage);
  expect(copy.thumbnails).not.toBe(moment.thumbnails);
  expect(Object.keys(moment.toJson()).slice(0, 5)).toEqual([
    'status',
    'family_id',
    'data_source',
    'last_interaction_time',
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
