/*
 * Checks how `DataHelper` puts photos into moments and moments into days. The table feeds in lists
 * of times and compares day numbers and moment sizes, the newest day first. The later tests look
 * at the moments themselves: the order of their photos, and what moving one does to its old and
 * its new day.
 */
import { expect, test } from 'vitest';
import { MediaItem } from '../../moments/media/media_item';
import { DataHelper } from './data_helper';

const minute = 60_000;
const noon = new Date(2021, 4, 3, 12).getTime();
const nextDay = new Date(2021, 4, 4).getTime();

/**
 * The widest use, nine photos an hour apart, ends at 20:00 and so stays within the 3rd.
 */
const every = (count: number, distance: number) =>
  Array.from({ length: count }, (_, index) => noon + index * distance);

/** The days with the sizes of their moments, in the order in which they are shown. */
const group = (times: readonly number[]) =>
  DataHelper.groupMedias(times.map((dateModified) => MediaItem.of({ dateModified }))).map(
    ({ date, moments }) => [
      new Date(date).getDate(),
      ...moments.map(({ medias }) => medias.length),
    ],
  );

// The gap to the photo before counts only from the tenth on, and 30 minutes is already too long.
test.each([
  { name: 'no photos', times: [], days: [] },
  { name: 'the ninth joins however late it is', times: every(9, 60 * minute), days: [[3, 9]] },
  { name: 'ten at a stretch', times: every(10, minute), days: [[3, 10]] },
  {
    name: 'the tenth just within half an hour',
    times: [...every(9, 1), noon + 8 + 30 * minute - 1],
    days: [[3, 10]],
  },
  {
    name: 'the tenth half an hour later',
    times: [...every(9, 1), noon + 8 + 30 * minute],
    days: [[3, 9, 1]],
  },
  { name: 'no moment has more than 18', times: every(20, 1000), days: [[3, 18, 2]] },
  {
    name: 'a new day',
    times: [nextDay - minute, nextDay + minute],
    days: [
      [4, 1],
      [3, 1],
    ],
  },
  {
    name: 'in any order',
    times: [nextDay, noon, nextDay + 1],
    days: [
      [4, 2],
      [3, 1],
    ],
  },
])('photos become moments: $name', ({ times, days }) => {
  expect(group(times)).toEqual(days);
});

test('a photo that was never changed counts by when it was taken', () => {
  // `{}` tells no time, so it counts as taken now and its day comes first.
  const photos = [{ dateModified: noon + 2 }, { dateAdded: noon + 1 }, { dateModified: noon }, {}];
  const [today, day] = DataHelper.groupMedias(photos.map((photo) => MediaItem.of(photo)));
  expect(day?.moments[0]).toMatchObject({
    momentTime: noon,
    medias: [photos[2], photos[1], photos[0]],
  });
  expect(today?.moments).toHaveLength(1);
});

test('a moment moves behind those of its new day, and an empty day goes', () => {
  const dateItems = DataHelper.groupMedias(
    [noon, nextDay, nextDay + 1].map((dateModified) => MediaItem.of({ dateModified })),
  );
  const moment = dateItems[1]?.moments[0];
  if (!moment) throw new Error('Each day has a moment');
  // The moment is still listed under the 3rd. Deleting goes by identity, so the changed time
  // doesn't matter, but it has to come before the insert: otherwise the search would meet the new
  // entry first, remove that and leave the old one.
  moment.momentTime = nextDay + 2;
  DataHelper.deleteMomentInDateList(dateItems, moment);
  DataHelper.insertMomentInDateList(dateItems, moment);
  expect(dateItems.map(({ moments }) => moments.length)).toEqual([2]);
  expect(dateItems[0]?.moments[1]).toBe(moment);
});
