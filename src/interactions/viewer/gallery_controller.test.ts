/*
 * Shrinks the page count through `update` and checks that a page beyond the new end gives way to
 * the last one left, telling `onPageChanged` only then.
 */
import { expect, test, vi } from 'vitest';
import { GalleryController } from './gallery_controller';

test.each([
  [8, 5, 4, [[4]]],
  [3, 5, 3, []],
  [0, 0, 0, []],
])('page %i of nine, of which %i are left, becomes page %i', (index, total, left, told) => {
  const onPageChanged = vi.fn();
  const gallery = new GalleryController(
    index,
    { itemCount: 9, onPageChanged },
    { enabledTransition: false },
  );
  gallery.update(total);
  expect([gallery.currentIndex, gallery.total]).toEqual([left, total]);
  expect(onPageChanged.mock.calls).toEqual(told);
});
