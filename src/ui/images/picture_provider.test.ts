/*
 * Follows pictures through provider, cache and loading, with a fake `draw` that notes each load
 * and release in `steps`. Views are played by bare subscriptions, and each test starts with a new
 * cache.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { network } from '../../platform/network';
import { Picture } from './picture';
import { PictureCache } from './picture_cache';
import { PictureProvider } from './picture_provider';

/** What happens to the pictures, by their keys. */
let steps: string[];
let cache: PictureCache;

beforeEach(() => {
  steps = [];
  cache = new PictureCache(2);
});

class TestProvider extends PictureProvider {
  /**
   * Read when a provider is made, so each one gets the cache of the running test.
   */
  protected readonly cache = cache;

  constructor(
    readonly key: string,
    private readonly load = async () => `${key}.jpg`,
  ) {
    super();
  }

  protected createPicture() {
    // Taken out first, because within the class below `this` is the picture.
    const { key, load } = this;
    return new (class extends Picture {
      protected draw(signal: AbortSignal) {
        steps.push(`load ${key}`);
        signal.addEventListener('abort', () => steps.push(`release ${key}`));
        return load();
      }
    })();
  }
}

/**
 * A timer fires only after the waiting microtasks, so by then finished loads have arrived and the
 * cache is tidied.
 */
const nextTurn = () => new Promise((resolve) => setTimeout(resolve));

/** Shows the picture until the returned function is called. */
async function show(key: string, load?: () => Promise<string>) {
  // Each call makes a new provider, so views share a picture only through its key in the cache.
  const leave = new TestProvider(key, load).subscribe(() => {});
  await nextTurn();
  return leave;
}

test('of what no view shows the last pictures stay, and none that never came', async () => {
  await show('shown');
  for (const key of ['a', 'b', 'c']) (await show(key))();
  for (const key of ['slow 1', 'slow 2']) (await show(key, () => new Promise(() => {})))();
  await nextTurn();
  const keys = ['shown', 'a', 'b', 'c', 'slow 1'];
  const getSources = () => keys.map((key) => new TestProvider(key).src);
  // With a limit of 2, "c" and "b" stay and "a" goes. "shown" has a view and takes up no place,
  // nor do the slow ones, which have no `src`. Asking for `src` alone loads nothing.
  expect(getSources()).toEqual(['shown.jpg', undefined, 'b.jpg', 'c.jpg', undefined]);
  expect(steps.filter((step) => step.startsWith('release'))).toEqual([
    'release a',
    'release slow 1',
    'release slow 2',
  ]);
});

test('a cleared cache has nothing for new views, and the others keep theirs', async () => {
  const provider = new TestProvider('a');
  const leave = provider.subscribe(() => {});
  await nextTurn();
  cache.clear();
  expect(provider.src).toBe('a.jpg');
  expect(new TestProvider('a').src).toBeUndefined();
  await show('a');
  leave();
  // The second load is for the new view. The first picture is released only when its last view
  // leaves, not when the cache is cleared.
  expect(steps).toEqual(['load a', 'load a', 'release a']);
});

test('a view that takes the place of another goes on with its picture', async () => {
  const leave = await show('a', () => new Promise(() => {}));
  leave();
  // Subscribes before the microtask that tidies up. With an await in between, the unfinished
  // picture would be dropped and loaded again.
  await show('a');
  expect(steps).toEqual(['load a']);
});

test('what is lost with the old connection is loaded by the new one', async () => {
  vi.spyOn(console, 'info').mockReturnValue();
  let lose = () => {};
  const load = vi
    .fn(async () => 'a.jpg')
    .mockReturnValueOnce(
      new Promise((_, reject) => {
        lose = () => reject(new Error('lost'));
      }),
    );
  await show('a', load);
  network.change('mobile');
  // The first load is still on its way, so the comeback is only counted. That count makes the
  // failure that follows try again at once.
  expect(load).toHaveBeenCalledOnce();
  lose();
  await nextTurn();
  expect(new TestProvider('a').src).toBe('a.jpg');
});
