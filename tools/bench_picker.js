import { chromium } from 'playwright';
import { findBrowser } from './browser.js';
import { checkFigure } from './check_figure.js';
import { getMedian } from './get_median.js';
import { serveApp } from './serve_app.js';
import { timeScrolling } from './time_scrolling.js';

const openings = 40;

/** @import { Browser, FrameLocator, Page } from 'playwright' */

/** Compares how soon the pickers open with many photos and few, and looks how evenly they scroll. */
export async function benchPicker() {
  const server = await serveApp();
  const browser = await chromium.launch({ executablePath: findBrowser() });
  await comparePhones(browser, server.url, 'media picker', findMediaPicker);
  await comparePhones(browser, server.url, 'avatar picker', findAvatarPicker);
  await browser.close();
  await server.close();
}

/**
 * @param {Browser} browser
 * @param {string} url
 * @param {string} name of the picker
 * @param {typeof findMediaPicker} findPicker
 */
async function comparePhones(browser, url, name, findPicker) {
  const small = await openPhone(browser, url, 200, findPicker);
  const large = await openPhone(browser, url, 20_000, findPicker);

  /** @type {Map<typeof small, number[]>} */
  const times = new Map([small, large].map((phone) => [phone, []]));
  const order = [small, large];
  for (let i = 0; i < openings; i++) {
    // Whichever comes second finds the browser warm.
    for (const phone of order.reverse()) times.get(phone)?.push(await phone.open());
  }
  const [few = 0, many = 0] = [...times.values()].map(getMedian);
  const both = `${many.toFixed(1)} ms instead of ${few.toFixed(1)} ms`;
  checkFigure(
    many / few,
    1.2,
    `times as long until the ${name} shows 20,000 photos as 200 (${both})`,
  );

  const frames = await large.scroll();
  const slow = frames.filter((time) => time > 25);
  const share = (slow.length / frames.length) * 100;
  checkFigure(
    share,
    1,
    `% of ${frames.length} frames take more than 25 ms while the ${name} scrolls`,
  );
  await Promise.all(browser.contexts().map((context) => context.close()));
}

/**
 * Gives the button that opens the media picker.
 * @param {Page} page
 * @param {FrameLocator} _app
 */
async function findMediaPicker(page, _app) {
  const path = '/flarn/filePickerPage?family_item={}';
  await page.getByRole('textbox', { name: 'Page', exact: true }).fill(path);
  return page.getByRole('button', { name: 'Open page', includeHidden: true });
}

/**
 * Gives the button that opens the avatar picker, on the page of an account.
 * @param {Page} page
 * @param {FrameLocator} app
 */
async function findAvatarPicker(page, app) {
  await app.getByRole('button', { name: '同意', exact: true }).click();
  await page.getByRole('textbox', { name: 'Phone number' }).fill('13790000001');
  await page.getByRole('button', { name: 'Log in' }).click();
  await app.getByRole('textbox', { name: '宝贝名字' }).waitFor();
  await page.getByRole('textbox', { name: 'Page', exact: true }).fill('/flarn/myPage');
  await page.getByRole('button', { name: 'Open page' }).click();
  return app.getByRole('button', { name: /^头像/ });
}

/**
 * Opens a phone with so many photos and videos.
 * @param {Browser} browser
 * @param {string} url
 * @param {number} count
 * @param {typeof findMediaPicker} findPicker
 */
async function openPhone(browser, url, count, findPicker) {
  const context = await browser.newContext({
    viewport: { width: 1280, height: 900 },
    // What glides takes as long with few photos as with many.
    reducedMotion: 'reduce',
  });
  const page = await context.newPage();
  await page.goto(url);
  const app = page.frameLocator('iframe');
  await app.locator('main').waitFor();
  await page.getByRole('group', { name: 'Photos' }).getByText('Allowed').click();
  await page.getByRole('textbox', { name: 'Media in all' }).fill(String(count));
  await page.getByRole('button', { name: 'Set number' }).click();
  const opener = await (await findPicker(page, app)).elementHandle();
  // Only the app shows, as on a real phone.
  await page.setViewportSize({ width: 375, height: 812 });
  const input = await context.newCDPSession(page);

  const open = async () => {
    const time = await opener?.evaluate(async (button) => {
      const screen = top?.document.querySelector('iframe')?.contentDocument?.body;
      if (!screen || !(button instanceof HTMLElement)) throw new Error('There is no app');
      const start = performance.now();
      button.click();
      await new Promise((resolve) => {
        const observer = new MutationObserver(() => {
          if (!screen.querySelector('[data-hero]')) return;
          observer.disconnect();
          resolve(undefined);
        });
        observer.observe(screen, { childList: true, subtree: true });
      });
      // Asking for a size lays the page out.
      screen.getBoundingClientRect();
      return performance.now() - start;
    });
    return time ?? Number.NaN;
  };

  return {
    /** Gives how long it took until the first photos had their places. */
    async open() {
      const time = await open();
      await page.waitForTimeout(100);
      await app.getByRole('button', { name: '取消' }).click();
      await app.locator('[data-hero]').first().waitFor({ state: 'detached' });
      return time;
    },

    /** Gives how long each frame took while a finger went far down and back. */
    async scroll() {
      await open();
      await page.waitForTimeout(1000);
      return timeScrolling(app.locator('main').last(), input, [-20_000, 10_000, -10_000, 20_000]);
    },
  };
}
