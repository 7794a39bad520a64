/*
 * Draws the 300 newest samples for one fixed start and checks that they hold each kind of media a
 * scan must handle: bursts, a long series, spaced photos, videos of several lengths, tiny and very
 * wide pictures, and edited ones. The checks on series compare neighbours in the list, so they
 * lean on the order from newest to oldest, which is itself checked at the end.
 */
import { expect, test } from 'vitest';
import type { GalleryMedia } from './gallery_media';
import { createSamples } from './samples';

const day = 86_400_000;
const minute = 60_000;

/** Whether that many photos of a child follow each other within a time. */
function hasSeries(medias: GalleryMedia[], count: number, time: number) {
  // The list runs from newest to oldest, so the entry count - 1 places further on is the oldest of
  // the series. Near the end there is none, and the answer is no.
  return medias.some(({ dateAdded }, index) => {
    const last = medias[index + count - 1];
    return last && dateAdded - last.dateAdded <= time;
  });
}

test('the newest samples hold what a scan has to cope with', () => {
  const now = Date.UTC(2026, 7, 20, 3);
  const medias: GalleryMedia[] = [];
  // The generator never ends by itself, so the loop has to. `push` gives the new length, which is
  // 300 after the last one wanted.
  for (const media of createSamples(now)) if (medias.push(media) === 300) break;
  const photos = medias.filter((media) => media.mediaType === 1 && media.babyProbability > 0.5);
  const days = photos.map(({ dateAdded }) => Math.floor(dateAdded / day));

  expect(new Set(days).size).toBeGreaterThan(16);
  // Six photos 1.5 seconds apart span five gaps, 7.5 seconds in all. The twenty below, 3 seconds
  // apart, span 57 seconds and so fit into a minute.
  expect(hasSeries(photos, 6, 8000)).toBe(true);
  expect(hasSeries(photos, 20, minute)).toBe(true);
  const spaced = photos.filter((photo, index) => {
    const next = photos[index + 1];
    return next && photo.dateAdded - next.dateAdded === 40 * minute;
  });
  // Ten photos have nine gaps between them. The tenth has no neighbour at that distance and drops
  // out.
  expect(spaced).toHaveLength(9);
  expect(new Set(spaced.map(({ dateAdded }) => Math.floor(dateAdded / day))).size).toBe(1);
  // The scan passes over smaller ones.
  const large = medias.filter(({ width, height }) => Math.min(width, height) >= 600);
  const lengths = large.map(({ duration }) => duration);
  expect(lengths).toEqual(expect.arrayContaining([2000, 10_000, 40_000, 150_000]));
  expect(photos.some(({ width, height }) => Math.max(width, height) < 600)).toBe(true);
  expect(medias.some(({ width, height }) => width === 4 * height)).toBe(true);
  expect(photos.some((photo) => photo.dateModified > photo.dateAdded)).toBe(true);

  const times = medias.map(({ dateAdded }) => dateAdded);
  expect(times).toEqual(times.toSorted((a, b) => b - a));
  expect(times[0]).toBeLessThan(now);
  expect(new Set(medias.map(({ path }) => path)).size).toBe(300);
});
