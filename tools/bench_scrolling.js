import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium } from 'playwright';
import { build, preview } from 'vite';
import { findBrowser } from './browser.js';
import { checkFigure } from './check_figure.js';
import { getMedian } from './get_median.js';

const rounds = 20;
/** How far a round scrolls down and up again, in pixels, and how fast, in pixels a second. */
const distance = 6000;
const speed = 4000;
const frames = ((2 * distance) / speed) * 60;

/**
 * Scrolls a long list with the monitor and without it, and compares how long the page's process works
 * for a frame: with scripts, styles, layout and painting. Both scroll at once, since the same work takes
 * the machine some percent longer at one time than at another.
 */
export async function benchScrolling() {
  const folder = mkdtempSync(join(tmpdir(), 'album-'));
  process.env.ALBUM_DATA = join(folder, 'album.db');
  const apps = [
    await openList(join(folder, 'with')),
    await openList(join(folder, 'without'), [leaveOutMonitor()]),
  ];
  /** @type {number[][]} */
  const works = [];
  for (let round = 0; round < rounds; round++) {
    works.push(await Promise.all(apps.map((app) => app.scroll())));
  }
  const [on = 0, off = 0] = apps.map((_, index) =>
    getMedian(works.map((work) => work[index] ?? 0)),
  );
  const medians = `${on.toFixed(2)} ms instead of ${off.toFixed(2)} ms`;
  checkFigure((on / off - 1) * 100, 5, `% more work for a frame with the monitor (${medians})`);

  for (const app of apps) await app.close();
  rmSync(folder, { recursive: true });
}

/** Takes away what tells the monitor of frames and touches. */
function leaveOutMonitor() {
  let isLeftOut = false;
  return {
    name: 'leave-out-monitor',
    /** @param {string} id */
    load(id) {
      if (!id.endsWith('/performance_flarn_binding.ts')) return undefined;
      isLeftOut = true;
      return 'export const PerformanceFlarnBinding = { install() {} };';
    },
    buildEnd() {
      if (!isLeftOut) throw new Error('The monitor is still there');
    },
  };
}

/**
 * Builds the app and opens the list in a browser of its own.
 * @param {string} outDir
 * @param {import('vite').Plugin[]} plugins
 */
async function openList(outDir, plugins = []) {
  await build({ plugins, build: { outDir }, logLevel: 'warn' });
  const server = await preview({ build: { outDir }, preview: { port: 0 }, logLevel: 'warn' });
  const browser = await chromium.launch({ executablePath: findBrowser() });
  const page = await browser.newPage({ viewport: { width: 1280, height: 900 } });
  await page.goto(String(server.resolvedUrls?.local[0]));
  const app = page.frameLocator('iframe');
  await app.locator('main').waitFor();
  await page.getByRole('textbox', { name: 'Page', exact: true }).fill('/flarn/gallery/list');
  await page.getByRole('button', { name: 'Open page', exact: true }).click();
  await app.getByRole('heading', { name: '三百天' }).waitFor();
  // Only the app shows, as on a real phone.
  await page.setViewportSize({ width: 375, height: 812 });
  // The monitor measures from the first touch on.
  await page.mouse.click(180, 30);

  const input = await page.context().newCDPSession(page);
  const system = await browser.newBrowserCDPSession();
  const getWork = async () => {
    const { processInfo } = await system.send('SystemInfo.getProcessInfo');
    const renderers = processInfo.filter(({ type }) => type === 'renderer');
    return renderers.reduce((total, { cpuTime }) => total + cpuTime * 1000, 0);
  };
  return {
    /** Gives the milliseconds that the page worked for a frame. */
    async scroll() {
      const before = await getWork();
      for (const yDistance of [-distance, distance]) {
        const gesture = { x: 180, y: 400, yDistance, speed, preventFling: true };
        await input.send('Input.synthesizeScrollGesture', {
          ...gesture,
          gestureSourceType: 'mouse',
        });
      }
      return ((await getWork()) - before) / frames;
    },
    async close() {
      await browser.close();
      await server.close();
    },
  };
}
