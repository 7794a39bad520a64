import { gzipSync } from 'node:zlib';

/** How much the app may load before its first screen, in kB. */
export const sizeLimit = 120;

/**
 * Gives what the app has loaded before its first screen, compressed with gzip, in kB.
 * @param {import('playwright').FrameLocator} app
 */
export async function weighFirstScreen(app) {
  const urls = await app.locator('main').evaluate(async () => {
    /** @type {PerformanceEntry} */
    const shown = await new Promise((resolve) => {
      const observer = new PerformanceObserver((list) =>
        list.getEntriesByName('first-contentful-paint').forEach(resolve),
      );
      observer.observe({ type: 'paint', buffered: true });
    });
    // What comes after it loads meanwhile.
    const entries = performance.getEntriesByType('resource');
    // When it was painted, not when the screen had it.
    const { paintTime = shown.startTime } = /** @type {{ paintTime?: number }} */ (shown);
    const resources = entries.filter(({ startTime }) => startTime < paintTime);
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
