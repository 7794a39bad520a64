import { expect, test } from 'vitest';
import { MediaItem } from '../../moments/media/media_item';
import { MomentGroups } from './moment_groups';

const minute = 60_000;
const noon = new Date(2026, 4, 1, 12).getTime();

test.each([
  ['of a day, however far apart', 9, 40, [9]],
  ['more than nine, with a long pause', 10, 40, [9, 1]],
  ['of one outing', 20, 1, [18, 2]],
  ['from midnight on', 4, 4 * 60, [4]],
  ['of two days', 5, 4 * 60, [4, 1]],
])('photos %s', (_, count, minutes, sizes) => {
  const groups = new MomentGroups('f');
  const complete = Array.from({ length: count }, (_, index) =>
    groups.add(MediaItem.of({ dateAdded: noon - index * minutes * minute })),
  );
  const moments = [...complete, groups.close()].flatMap((moment) => moment ?? []);
  expect(moments.map(({ medias }) => medias.length)).toEqual(sizes);
  expect(groups.dateItems.flatMap((day) => day.moments)).toEqual(moments);
});
