import { execFileSync } from 'node:child_process';
import { chromium } from 'playwright';
import { findBrowser } from './browser.js';
import { checkFigure } from './check_figure.js';
import { getMedian } from './get_median.js';
import { serveApp } from './serve_app.js';

/** How long a frame takes on the screen, in milliseconds. */
const frameTime = 1000 / 60;

const openings = 40;

/** So many rounds turn so many pages each. */
const rounds = 10;
const pages = 10;

/**
 * Pages through photos of 12 megapixels and looks whether more frames get lost than between plain colours,
 * and whether the browser's memory grows. Compares how soon the viewer opens with few pages and many.
 */
export async function benchViewer() {
  const server = await serveApp();
  const browser = await chromium.launch({ executablePath: findBrowser() });
  const colours = await openSamples(browser, server.url);
  const photos = await openSamples(browser, server.url);
  await colours.open('一百种颜色');
  await photos.open('一百张');

  // By turns, since others may keep the computer busy.
  /** @type {number[][]} */
  const lost = [];
  let before = 0;
  for (let round = 0; round < rounds; round++) {
    const shares = [];
    for (const viewer of [colours, photos])
      shares.push(countLost(await viewer.turnPages(round === 0 ? pages - 1 : pages)));
    lost.push(shares);
    if (round === 0) before = await photos.weigh();
  }
  const after = await photos.weigh();
  const [plain = 0, busy = 0] = [0, 1].map((side) =>
    getMedian(lost.map((pair) => pair[side] ?? 0)),
  );
  const shares = `${busy.toFixed(1)} % instead of ${plain.toFixed(1)} %`;
  checkFigure(
    busy - plain,
    1,
    `% more frames get lost between photos than between colours (${shares})`,
  );
  const sizes = `${after.toFixed(0)} MB instead of ${before.toFixed(0)} MB`;
  checkFigure(after / before, 1.2, `times as much memory after 100 photos as after 10 (${sizes})`);
  await photos.close();

  /** @type {Record<string, number[]>} */
  const times = { 二十张: [], 两万张: [] };
  const names = Object.keys(times);
  for (let i = 0; i < openings; i++) {
    // Whichever comes second finds the browser warm.
    for (const name of names.reverse()) {
      times[name]?.push(await photos.open(name));
      await photos.close();
    }
  }
  const [few = 0, many = 0] = Object.values(times).map(getMedian);
  const both = `${many.toFixed(1)} ms instead of ${few.toFixed(1)} ms`;
  checkFigure(many / few, 1.2, `times as long until 20,000 pages open as 20 (${both})`);

  await browser.close();
  await server.close();
}

/**
 * Gives the share of frames that did not come in time, in percent.
 * @param {number[]} times
 */
function countLost(times) {
  const lost = times.reduce(
    (total, time) => total + Math.max(0, Math.round(time / frameTime) - 1),
    0,
  );
  return (lost / (lost + times.length)) * 100;
}

/**
 * @param {import('playwright').Browser} browser
 * @param {string} url
 */
async function openSamples(browser, url) {
  const context = await browser.newContext({
    viewport: { width: 1280, height: 900 },
    deviceScaleFactor: 3,
    hasTouch: true,
  });
  const page = await context.newPage();
  await page.goto(url);
  const app = page.frameLocator('iframe');
  await app.locator('main').waitFor();
  await page.getByRole('textbox', { name: 'Page', exact: true }).fill('/flarn/gallery');
  await page.getByRole('button', { name: 'Open page', exact: true }).click();
  await app.getByRole('heading', { name: '大图' }).waitFor();
  await app.getByRole('button', { name: '一本相册' }).click();
  await app.getByRole('button', { name: '两万张' }).waitFor();
  // Only the app shows, as on a real phone.
  await page.setViewportSize({ width: 375, height: 812 });
  const input = await context.newCDPSession(page);
  const system = await browser.newBrowserCDPSession();
  const back = app.getByRole('button', { name: '返回' }).last();

  return {
    /**
     * Gives how long it took until the viewer was there.
     * @param {string} name
     */
    async open(name) {
      const time = await app.getByRole('button', { name, exact: true }).evaluate(async (button) => {
        const start = performance.now();
        button.dispatchEvent(new MouseEvent('click', { bubbles: true }));
        while (!document.querySelector('[aria-current]')) {
          await new Promise((resolve) => setTimeout(resolve));
        }
        // Without the next frame, which comes up to 17 ms later. Asking for a size lays the page out.
        document.body.getBoundingClientRect();
        return performance.now() - start;
      });
      await page.waitForTimeout(500);
      return time;
    },

    /** Gives the memory of all processes, in MB. */
    async weigh() {
      await input.send('HeapProfiler.collectGarbage');
      const { processInfo } = await system.send('SystemInfo.getProcessInfo');
      const ids = processInfo.map(({ id }) => id).join(',');
      const sizes = execFileSync('ps', ['-o', 'rss=', '-p', ids], { encoding: 'utf8' });
      return sizes
        .trim()
        .split('\n')
        .reduce((total, size) => total + Number(size) / 1024, 0);
    },

    async close() {
      await back.click();
      await page.waitForTimeout(500);
    },

    /**
     * Gives how long each frame took meanwhile.
     * @param {number} count
     */
    async turnPages(count) {
      const frames = await app.locator('body').evaluateHandle(() => {
        /** @type {number[]} */
        const times = [];
        let last = performance.now();
        let isOver = false;
        /** @param {number} now */
        const measure = (now) => {
          times.push(now - last);
          last = now;
          if (!isOver) requestAnimationFrame(measure);
        };
        requestAnimationFrame(measure);
        return {
          end() {
            isOver = true;
            return times;
          },
        };
      });
      for (let i = 0; i < count; i++) {
        await input.send('Input.synthesizeScrollGesture', {
          x: 300,
          y: 400,
          xDistance: -250,
          speed: 1200,
          gestureSourceType: 'touch',
        });
        await page.waitForTimeout(300);
      }
      return frames.evaluate((frames) => frames.end());
    },
  };
}
