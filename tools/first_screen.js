import { gzipSync } from 'node:zlib';

/** How much the app may load before its first screen, in kB. */
export const sizeLimit = 120;

/**
 * Gives what the app has loaded before its first screen, compressed with gzip, in kB.
 * @param {import('playwright').FrameLocator} app
 */
export async function weighFirstScreen(app) {
  const urls = await app.locator('main').evaluate(() => {
    const resources = performance.getEntriesByType('resource');
    return [location.href, ...resources.map(({ name }) => name)];
  });
  const files = await Promise.all(
    [...new Set(urls)].map(async (url) => {
      const bytes = await (await fetch(url)).arrayBuffer();
      return { path: new URL(url).pathname, size: gzipSync(bytes).length / 1000 };
    }),
  );
  return { files, total: files.reduce((total, { size }) => total + size, 0) };
}
