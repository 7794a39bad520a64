import { chromium } from 'playwright';
import { findBrowser } from './browser.js';
import { checkFigure } from './check_figure.js';
import { fillAlbum } from './fill_album.js';
import { fillTimelines } from './fill_timelines.js';
import { getMedian } from './get_median.js';
import { openAlbum } from './open_album.js';
import { serveApp } from './serve_app.js';
import { timeScrolling } from './time_scrolling.js';

const likes = 30;

/**
 * Looks how evenly the album's timeline scrolls with 10,000 moments, and what it keeps of the cards that
 * have passed. Compares how long a like takes there and in a timeline of 100.
 */
export async function benchTimeline() {
  const server = await serveApp();
  const [owner] = await fillAlbum(String(process.env.ALBUM_DATA), 1, 1);
  const browser = await chromium.launch({ executablePath: findBrowser() });
  const small = await openTimeline(browser, server.url, owner, 100);
  const large = await openTimeline(browser, server.url, owner, 10_000);

  const frames = await large.scroll();
  const slow = frames.filter((time) => time > 25);
  const share = (slow.length / frames.length) * 100;
  checkFigure(
    share,
    1,
    `% of ${frames.length} frames take more than 25 ms while a timeline scrolls`,
  );

  // The first cards to pass free much of what the loading has left.
  await large.passCards(1000);
  const before = await large.weighHeap();
  await large.passCards(1000);
  const growth = ((await large.weighHeap()) / before - 1) * 100;
  checkFigure(growth, 10, '% more memory once another 1,000 cards have passed');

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
 * @param {import('playwright').Browser} browser
 * @param {string} url
 * @param {import('./open_album.js').Owner | undefined} owner
 * @param {number} count
 */
async function openTimeline(browser, url, owner, count) {
  const { list, input, weighHeap } = await openAlbum(browser, url, owner, {
    prepare: (page) => fillTimelines(page, count),
  });

  return {
    weighHeap,

    /** Gives how long each frame took while a finger goes through the days and back. */
    scroll: () => timeScrolling(list, input, [-20_000, 15_000, -15_000, 20_000]),

    /** @param {number} count */
    passCards: (count) =>
      list.evaluate(async (list, count) => {
        const seen = new Set();
        while (seen.size < count) {
          list.scrollTop += 600;
          await new Promise(requestAnimationFrame);
          for (const row of list.querySelectorAll('[data-index]')) {
            seen.add(row.getAttribute('data-index'));
          }
        }
      }, count),

    /** Gives how long it takes until a like, or its end, is drawn and stored, without the server's part. */
    like: () =>
      list.evaluate(async (list) => {
        list.scrollTop = 0;
        // A tap that follows sooner is the second one of a double tap.
        await new Promise((resolve) => setTimeout(resolve, 500));
        const { locks } = navigator;
        const { request } = LockManager.prototype;
        const storing = new Promise((resolve) => {
          /** @param {Parameters<typeof request>} args */
          const follow = (...args) => {
            const end = request.apply(locks, args);
            if (args[0].includes('/feed/')) resolve(end);
            return end;
          };
          Object.assign(locks, { request: follow });
        });
        performance.clearResourceTimings();
        const [button] = [...list.querySelectorAll('button')].filter(
          ({ textContent }) => textContent === '赞',
        );
        const card = button?.closest('article');
        if (!button || !card) throw new Error('Nobody can like anything');
        const drawing = new Promise((resolve) => {
          const observer = new MutationObserver(() => resolve(performance.now()));
          observer.observe(card, { childList: true, subtree: true });
        });
        const start = performance.now();
        button.click();
        const drawnAt = await drawing;
        await storing;
        const end = performance.now();
        const answers = performance.getEntriesByType('resource');
        const answer = answers.find(({ name }) => name.includes('/interactions/'));
        if (!(answer instanceof PerformanceResourceTiming))
          throw new Error('Nobody sends the like');
        return drawnAt - start + end - answer.responseEnd;
      }),
  };
}
