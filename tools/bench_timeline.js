import { chromium } from 'playwright';
import { findBrowser } from './browser.js';
import { checkFigure } from './check_figure.js';
import { fillAlbum } from './fill_album.js';
import { getMedian } from './get_median.js';
import { serveApp } from './serve_app.js';

/** @typedef {Awaited<ReturnType<typeof openTimeline>>} Timeline */

const likes = 60;

/**
 * Fills a timeline with 10,000 moments and looks how evenly it scrolls and what it keeps of the cards
 * that have passed. Compares how long a like takes there and in a timeline of 100.
 */
export async function benchTimeline() {
  const server = await serveApp();
  const [owner] = await fillAlbum(String(process.env.ALBUM_DATA), 1, 1);
  const browser = await chromium.launch({ executablePath: findBrowser() });
  const small = await openTimeline(browser, server.url, owner, '一百条');
  const large = await openTimeline(browser, server.url, owner, '一万条');

  const frames = await large.scroll();
  const slow = frames.filter((time) => time > 25);
  const share = (slow.length / frames.length) * 100;
  checkFigure(
    share,
    1,
    `% of ${frames.length} frames take more than 25 ms while a timeline scrolls`,
  );

  const before = await large.weighHeap();
  await large.passCards(1000);
  const growth = ((await large.weighHeap()) / before - 1) * 100;
  checkFigure(growth, 10, '% more memory once 1,000 cards have passed');

  /** @type {number[][]} */
  const times = [];
  for (let i = 0; i < likes; i++) times.push([await small.like(), await large.like()]);
  const [few = 0, many = 0] = [0, 1].map((side) => getMedian(times.map((pair) => pair[side] ?? 0)));
  const means = `${many.toFixed(2)} ms instead of ${few.toFixed(2)} ms`;
  checkFigure(
    many / few,
    1.2,
    `times as long for a like among 10,000 moments as among 100 (${means})`,
  );

  await browser.close();
  await server.close();
}

/**
 * Opens the timeline on a phone of its own, without the server's moments but with made-up ones.
 * @param {import('playwright').Browser} browser
 * @param {string} url
 * @param {Awaited<ReturnType<typeof fillAlbum>>[number] | undefined} owner
 * @param {string} filling
 */
async function openTimeline(browser, url, owner, filling) {
  const login = {
    loginType: 0,
    loginTimeStamp: Date.now(),
    profile: { uid: owner?.uid, nickName: '妈妈', avatar: '' },
    credentials: { ticket: owner?.ticket, secret: owner?.secret },
  };
  const localStorage = Object.entries({
    'preference/has_agree_privacy_agreement': true,
    'phone/login': login,
  }).map(([name, value]) => ({ name, value: JSON.stringify(value) }));
  const context = await browser.newContext({
    storageState: { cookies: [], origins: [{ origin: new URL(url).origin, localStorage }] },
    viewport: { width: 1280, height: 900 },
  });
  const page = await context.newPage();
  await page.route('**/api/1/vog/moment?*', (route) => route.abort());
  await page.goto(url);
  const app = page.frameLocator('iframe');
  await app.getByRole('heading', { name: '禾苗册' }).waitFor();
  await page.getByRole('textbox', { name: 'Page', exact: true }).fill('/flarn/gallery/timeline');
  await page.getByRole('button', { name: 'Open page', exact: true }).click();
  await app.getByText('网络出错').waitFor();
  await app.getByRole('button', { name: filling }).click();
  const list = app.locator('main:has(article)').last();
  await list.waitFor();
  // Only the app shows, as on a real phone.
  await page.setViewportSize({ width: 375, height: 812 });
  const input = await context.newCDPSession(page);

  return {
    /** Gives how long each frame took while a finger goes through the days and back. */
    async scroll() {
      const frames = await list.evaluateHandle(() => {
        /** @type {number[]} */
        const times = [];
        let last = performance.now();
        /** @param {number} now */
        const count = (now) => {
          times.push(now - last);
          last = now;
          requestAnimationFrame(count);
        };
        requestAnimationFrame(count);
        return times;
      });
      for (const yDistance of [-20_000, 15_000, -15_000, 20_000]) {
        const gesture = { x: 180, y: 400, yDistance, speed: 4000, preventFling: true };
        await input.send('Input.synthesizeScrollGesture', {
          ...gesture,
          gestureSourceType: 'mouse',
        });
      }
      return frames.jsonValue();
    },

    async weighHeap() {
      await input.send('HeapProfiler.collectGarbage');
      return (await input.send('Runtime.getHeapUsage')).usedSize;
    },

    /** @param {number} count */
    async passCards(count) {
      await list.evaluate(async (main, count) => {
        const seen = new Set();
        while (seen.size < count) {
          main.scrollTop += 600;
          await new Promise(requestAnimationFrame);
          for (const row of main.querySelectorAll('[data-index]')) {
            seen.add(row.getAttribute('data-index'));
          }
        }
      }, count);
    },

    /** Gives how long it takes until a like, or its end, is drawn and stored. */
    like: () =>
      list.evaluate(async (main) => {
        main.scrollTop = 0;
        await new Promise((resolve) => setTimeout(resolve, 50));
        const buttons = [...main.querySelectorAll('button')];
        const { locks } = navigator;
        const start = performance.now();
        buttons.find((button) => button.textContent === '赞')?.click();
        const { pending = [], held = [] } = await locks.query();
        const [file] = [...pending, ...held].filter(({ name }) => name?.startsWith('file '));
        if (!file?.name) throw new Error('Nobody stores the like');
        await locks.request(file.name, { mode: 'shared' }, () => {});
        return performance.now() - start;
      }),
  };
}
