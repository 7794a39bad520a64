/*
 * Runs detectBaby against a test gallery under fake timers, so that its 30-second limit and its
 * second try pass without real waiting. Faults are thrown or held back in onAsk, depending on the
 * method that is asked. The checks cover the returned flag and what the media keeps, its baby mark
 * and its path.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { MediaItem } from '../../moments/media/media_item';
import { device } from '../../platform/device';
import { detectBaby } from './detect_baby';
import { TestGallery } from './test_gallery';

beforeEach(() => {
  vi.spyOn(console, 'info').mockImplementation(() => {});
  vi.useFakeTimers();
  return () => {
    vi.useRealTimers();
    device.change({ os: 'android' });
  };
});

const silence = () => new Promise<void>(() => {});

test.each([
  { name: 'once', faults: ['fails'], isAnswered: true, isBaby: true },
  { name: 'and is silent', faults: ['fails', 'silent'], isAnswered: false, isBaby: false },
  {
    name: 'to write the file',
    at: 'file',
    faults: ['silent', 'fails'],
    isAnswered: false,
    isBaby: true,
  },
])('a phone that fails $name', async ({ at = 'detect', faults, isAnswered, isBaby }) => {
  device.change({ os: 'ios' });
  const gallery = new TestGallery();
  gallery.medias = [{ path: '1', dateAdded: 1 }];
  const left = [...faults];
  gallery.onAsk = (method) => {
    const fault = method === at ? left.shift() : undefined;
    if (fault === 'silent') return silence();
    if (fault) throw new Error(fault);
  };
  const media = MediaItem.of({ localIdentifier: '1', mediaType: 1 });
  const answer = detectBaby(media, { babyAge: [] });
  // One limit is enough here: a thrown fault ends its try at once, and no case is silent more than
  // once.
  await vi.advanceTimersByTimeAsync(30_000);
  expect(await answer).toBe(isAnswered);
  expect([media.isBaby, media.path]).toEqual([isBaby, isAnswered ? '/files/1' : undefined]);
});

test('an answer that comes too late changes nothing', async () => {
  const gallery = new TestGallery();
  gallery.medias = [{ path: '1', dateAdded: 1 }];
  gallery.onAsk = () => new Promise((resolve) => setTimeout(resolve, 70_000));
  const media = MediaItem.of({ path: '1' });
  const answer = detectBaby(media, { babyAge: [] });
  await vi.advanceTimersByTimeAsync(60_000);
  expect(await answer).toBe(false);
  // The tries give up at 30 and 60 seconds, while their answers arrive at 70 and 100, so this step
  // lets both come in after the result is settled.
  await vi.advanceTimersByTimeAsync(60_000);
  expect(gallery.detected).toHaveLength(2);
  expect(media.isBaby).toBe(false);
});
