import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { chromium } from 'playwright';
import { build, preview } from 'vite';
import { findBrowser } from './browser.js';
import { checkFigure } from './check_figure.js';
import { getMedian } from './get_median.js';
import { serveApp } from './serve_app.js';

/** @import { Browser } from 'playwright' */

const rounds = 30;

/** What the consent page's button says, and the only one of the empty page. */
const label = '同意';

/**
 * Compares how long a new user waits, from when the phone loads the app until the consent page takes
 * a tap, with the same for a page of React with nothing but a button.
 */
export async function benchStart() {
  const browser = await chromium.launch({ executablePath: findBrowser() });
  const appPage = await serveApp();
  const emptyPage = await serveEmptyPage();
  const appTimes = [];
  const emptyTimes = [];
  // In turns, so that whatever else keeps the machine busy meets both.
  for (let round = 0; round < rounds; round++) {
    appTimes.push(await measure(browser, appPage.url));
    emptyTimes.push(await measure(browser, emptyPage.url));
  }
  await browser.close();
  await appPage.close();
  await emptyPage.close();

  const [app, empty] = [getMedian(appTimes), getMedian(emptyTimes)];
  const medians = `${app.toFixed(0)} ms instead of ${empty.toFixed(0)} ms`;
  checkFigure(app / empty, 1.5, `times as long as a page of React with only a button (${medians})`);
}

/**
 * In milliseconds, for somebody who has never seen the page.
 * @param {Browser} browser
 * @param {string} url
 */
async function measure(browser, url) {
  // Only the app shows, as on a real phone: the panel beside it would take its time.
  const page = await browser.newPage({ viewport: { width: 375, height: 812 } });
  /** @type {Promise<number>} */
  const time = new Promise((resolve) => page.exposeFunction('tellTime', resolve));
  await page.addInitScript((label) => {
    const look = () => {
      const buttons = [...document.querySelectorAll('button')];
      const box = buttons.find((button) => button.textContent === label)?.getBoundingClientRect();
      const hit = box && document.elementFromPoint(box.x + box.width / 2, box.y + box.height / 2);
      if (hit?.textContent !== label) requestAnimationFrame(look);
      else Object(window).tellTime(performance.now());
    };
    look();
  }, label);
  await page.goto(url);
  const result = await time;
  await page.close();
  return result;
}

/** Builds the page as the app is built, and serves it on a free port. */
async function serveEmptyPage() {
  // Where its imports lead to the app's own packages.
  const root = mkdtempSync('node_modules/.empty-page-');
  const script = `
    import { createElement } from 'react';
    import { createRoot } from 'react-dom/client';
    createRoot(document.querySelector('#app')).render(createElement('button', {}, '${label}'));
  `;
  writeFileSync(join(root, 'main.js'), script);
  writeFileSync(
    join(root, 'index.html'),
    '<div id="app"></div><script type="module" src="main.js"></script>',
  );
  const settings = /** @type {const} */ ({ root, configFile: false, logLevel: 'warn' });
  await build(settings);
  const server = await preview({ ...settings, preview: { port: 0 } });
  return {
    url: String(server.resolvedUrls?.local[0]),
    async close() {
      await server.close();
      rmSync(root, { recursive: true });
    },
  };
}
