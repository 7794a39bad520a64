import { beforeEach, expect, test } from 'vitest';
import { device } from '../../platform/device';
import { GalleryReader } from './gallery_reader';
import { MediaPages } from './media_pages';
import { TestGallery } from './test_gallery';

beforeEach(() => {
  device.change({ os: 'ios' });
  return () => device.change({ os: 'android' });
});

test('photos that come and go while pages load move no other one in or out', async () => {
  const gallery = new TestGallery();
  const photos = Array.from({ length: 100 }, (_, index) => ({
    path: `p${index}`,
    // As many as two pages have come at once.
    dateAdded: index < 20 || index >= 84 ? 200_000 - index * 1000 : 150_000,
  }));
  gallery.medias = photos;
  const pages = new MediaPages(new GalleryReader({ startTime: 200 }), 9999);
  expect(await pages.count()).toBe(100);
  gallery.onAsk = () => {
    if (pages.medias.length !== 32) return;
    gallery.medias = [{ path: 'new', dateAdded: 300_000 }, ...photos.slice(3)];
  };
  void pages.load();
  expect((await pages.get(99))?.path).toBe('p99');
  expect(await pages.get(100)).toBeUndefined();
  expect(pages.medias.map(({ path }) => path)).toEqual(photos.map(({ path }) => path));
});

test('whoever needs a page hears that the phone refuses it, but not before', async () => {
  const gallery = new TestGallery();
  gallery.medias = Array.from({ length: 40 }, (_, index) => ({ path: `p${index}`, dateAdded: 1 }));
  const pages = new MediaPages(new GalleryReader({}), 9999);
  await pages.count();
  gallery.onAsk = () => {
    gallery.isDenied = pages.medias.length > 0;
  };
  pages.load().catch(() => {});
  expect((await pages.get(31))?.path).toBe('p31');
  await expect(pages.get(32)).rejects.toThrow('denied');
  await expect(new GalleryReader({}).count()).rejects.toThrow('denied');
});
