/*
 * Renders the image component in a browser and follows one picture through its first load and its
 * return. The picture comes from the test's own server.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { cleanup, render } from 'vitest-browser-react';
import { connectTestHost } from '../../platform/test_host';
import { FeedCachedNetworkImage } from './feed_cached_network_image';

const svg = '<svg xmlns="http://www.w3.org/2000/svg" width="40" height="20"/>';
/**
 * "%2B" stands for the plus sign, which a query would read as a space.
 */
const picture = `${location.origin}/test?type=image/svg%2Bxml&body=${encodeURIComponent(svg)}`;

beforeEach(() => {
  // Makes the page's own host count as the second image service, which takes the size in the
  // query.
  vi.stubEnv('VITE_SECOND_IMAGE_CDN_HOSTS', location.hostname);
  connectTestHost().handle('jux_baseframework_plugin', (_, args) => (args as { url: string }).url);
  return () => vi.unstubAllEnvs();
});

test('a picture fades in over its placeholder in its size, and is just there when it comes back', async () => {
  const image = (
    <FeedCachedNetworkImage url={picture} width={99.7} height={50.2} placeholder="还没有" />
  );
  const { container } = await render(image);
  const img = () => container.querySelector('img');
  const onFade = vi.fn();
  container.addEventListener('animationstart', onFade);
  expect(img()).toBeNull();
  expect(container.textContent).toBe('还没有');
  // Sizes are rounded down: 99.7 to 99 and 50.2 to 50.
  await expect.poll(() => img()?.src).toMatch(/&width=99&height=50$/);
  // One animation is the picture's, the other the placeholder's; both events bubble up to the
  // container.
  await expect.poll(() => onFade).toHaveBeenCalledTimes(2);

  await cleanup();
  const back = (await render(image)).container;
  expect(back.querySelector('img')?.complete).toBe(true);
  expect(back.textContent).toBe('');
  expect(back.getAnimations({ subtree: true })).toHaveLength(0);
});
