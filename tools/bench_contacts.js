import { chromium } from 'playwright';
import { findBrowser } from './browser.js';
import { checkFigure } from './check_figure.js';
import { getMedian } from './get_median.js';
import { serveApp } from './serve_app.js';

const openings = 40;

/** Compares how soon the address book opens and answers a tick when it is large and when it is small. */
export async function benchContacts() {
  const server = await serveApp();
  const browser = await chromium.launch({ executablePath: findBrowser() });
  const small = await openPhone(browser, server.url, '50');
  const large = await openPhone(browser, server.url, '5,000');
  const order = [small, large];
  for (let i = 0; i < openings; i++) {
    // Whichever comes second finds the browser warm.
    for (const { visit } of order.reverse()) await visit();
  }

  /** @param {'opening' | 'ticking'} part @param {string} deed */
  const compare = (part, deed) => {
    const [few, many] = [getMedian(small[part]), getMedian(large[part])];
    const both = `${many.toFixed(1)} ms instead of ${few.toFixed(1)} ms`;
    checkFigure(many / few, 1.5, `times as long until 5,000 contacts ${deed} as 50 (${both})`);
  };
  compare('opening', 'are open');
  compare('ticking', 'answer a tick');
  await browser.close();
  await server.close();
}

/**
 * Opens a phone with so many contacts. Each visit opens the app's page with them, ticks one and leaves,
 * and notes how long the first two took.
 * @param {import('playwright').Browser} browser
 * @param {string} url
 * @param {string} count
 */
async function openPhone(browser, url, count) {
  const context = await browser.newContext({
    viewport: { width: 1280, height: 900 },
    // What glides takes as long with few contacts as with many.
    reducedMotion: 'reduce',
  });
  const page = await context.newPage();
  await page.goto(url);
  const app = page.frameLocator('iframe');
  await app.locator('main').waitFor();
  /** @param {[group: string, option: string]} choice */
  const choose = ([name, option]) =>
    page.getByRole('group', { name }).getByText(option, { exact: true }).click();
  await choose(['Contacts', 'Allowed']);
  await choose(['Address book', count]);
  const path = '/flarn/contactPage?multiSelectMode=true&familyItem={}';
  await page.getByRole('textbox', { name: 'Page', exact: true }).fill(path);
  const button = page.getByRole('button', { name: 'Open page', includeHidden: true });
  const opener = await button.elementHandle();
  // Only the app shows, as on a real phone.
  await page.setViewportSize({ width: 375, height: 812 });

  /** @type {number[]} */
  const opening = [];
  /** @type {number[]} */
  const ticking = [];
  const visit = async () => {
    const times = await page.evaluate(async (opener) => {
      const screen = document.querySelector('iframe')?.contentDocument?.body;
      if (!screen) throw new Error('There is no app');
      /**
       * @param {Element | null} target
       * @param {string} selector what comes of the tap
       */
      const time = async (target, selector) => {
        const start = performance.now();
        if (target && 'click' in target) /** @type {HTMLElement} */ (target).click();
        await new Promise((resolve) => {
          const look = () => {
            if (!screen.querySelector(selector)) return;
            observer.disconnect();
            resolve(undefined);
          };
          const observer = new MutationObserver(look);
          observer.observe(screen, { childList: true, subtree: true, attributes: true });
          look();
        });
        // Asking for a size lays the page out.
        screen.getBoundingClientRect();
        return performance.now() - start;
      };
      const opening = await time(/** @type {Element} */ (opener), 'li input');
      await new Promise((resolve) => setTimeout(resolve, 100));
      const ticking = await time(screen.querySelector('li input'), '[aria-label="一键邀请(1)"]');
      return { opening, ticking };
    }, opener);
    opening.push(times.opening);
    ticking.push(times.ticking);
    await app.getByRole('button', { name: '返回' }).click();
    await app.locator('li input').first().waitFor({ state: 'detached' });
  };
  return { visit, opening, ticking };
}
