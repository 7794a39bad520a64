import { type Browser, chromium, type FrameLocator, type JSHandle, type Page } from 'playwright';
import { afterAll, afterEach, beforeAll, expect, inject } from 'vitest';
import { getTestBrowser, waitLimit } from '../tools/browser.js';
import type { Owner } from './account';

let browser: Browser;

/** What went wrong on the pages of the running test. */
let errors: string[] = [];

beforeAll(async () => {
  browser = await chromium.launch(getTestBrowser());
});

afterAll(() => browser.close());

afterEach(async () => {
  await Promise.all(browser.contexts().map((context) => context.close()));
  expect(takePageErrors()).toEqual([]);
});

/** Gives a journey the errors that it has provoked; those that nobody takes fail it. */
export function takePageErrors() {
  const taken = errors;
  errors = [];
  return taken;
}

/**
 * Opens a phone that has never seen the app, or the one of somebody who has used it. Gives its page
 * and the app's frame.
 */
export async function openPhone(owner?: Owner, url = inject('url')) {
  const context = await browser.newContext({
    storageState: owner?.storage,
    locale: 'zh-CN',
    timezoneId: 'Asia/Shanghai',
    permissions: ['clipboard-read', 'clipboard-write'],
    viewport: { width: 1280, height: 900 },
    // Nobody waits for pages that slide in. What moves has its tests beside it.
    reducedMotion: 'reduce',
  });
  context.setDefaultTimeout(waitLimit);
  // Large photos and videos take long to draw, and scans long to watch. An empty page can't keep anything.
  await context.addInitScript(() => {
    if (origin === 'null') return;
    localStorage.setItem('phone/fileSize', '640');
    localStorage['phone/detectionTime'] ??= '5';
  });
  const phone = await context.newPage();
  phone.on('pageerror', (error) => errors.push(String(error)));
  // Whoever logs out or leaves a family is refused what is still under way.
  let hasLeft = false;
  phone.on('request', (request) => {
    hasLeft ||= /\/(logout|family\/remove|members\/quit)(\?|$)/.test(request.url());
  });
  phone.on('console', (message) => {
    const text = message.text();
    const isRefused = hasLeft && /status of 40[13]/.test(text);
    if (message.type() === 'error' && !isRefused) errors.push(text);
  });
  await phone.goto(url);
  return { phone, app: phone.frameLocator('iframe[title="禾苗册"]') };
}

/** Taps a button of the app, or one around it. */
export function press(place: Page | FrameLocator, name: string) {
  return place.getByRole('button', { name, exact: true }).click();
}

/** Taps a button of the app and waits for what the app says to that, which is soon gone again. */
export async function pressAndHear(app: FrameLocator, name: string, words: string) {
  await Promise.all([app.getByRole('alert').getByText(words).waitFor(), press(app, name)]);
}

/**
 * Gives a module of these journeys on the page of the phone or the app, once that has started and until
 * it starts anew. It shares that page's modules.
 */
export async function load<Module>(place: Page | FrameLocator, file: string) {
  const page = place.locator('#phone > *, #app > *').first();
  return (await page.evaluateHandle(`steps['/journeys/${file}']()`)) as JSHandle<Module>;
}

/** Keeps the app's calls from the server until the function that it gives is called. */
export async function holdCalls(phone: Page, calls = '**/api/**') {
  let release = () => {};
  const silence = new Promise<void>((resolve) => {
    release = resolve;
  });
  await phone.route(calls, async (route) => {
    await silence;
    await route.continue();
  });
  return release;
}

type Point = readonly [x: number, y: number];

/** Moves a finger over the phone's screen. Points are those of the page around it. */
export async function moveFinger(phone: Page, [fromX, fromY]: Point, [toX, toY]: Point) {
  const input = await phone.context().newCDPSession(phone);
  // The browser could take a swipe for the way back to the page before the phone.
  await input.send('Page.resetNavigationHistory');
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...points: Point[]) =>
    input.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: points.map(([x, y]) => ({ x, y })),
    });
  await touch('touchStart', [fromX, fromY]);
  for (let step = 1; step <= 10; step++) {
    const share = step / 10;
    await touch('touchMove', [fromX + (toX - fromX) * share, fromY + (toY - fromY) * share]);
  }
  await touch('touchEnd');
  await input.detach();
}
