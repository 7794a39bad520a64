import { type Browser, chromium } from 'playwright';
import { afterAll, afterEach, beforeAll, expect, inject } from 'vitest';
import { findBrowser } from '../tools/browser.js';
import type { Owner } from './account';

let browser: Browser;

/** What went wrong on the pages of the running test. */
let errors: string[] = [];

beforeAll(async () => {
  browser = await chromium.launch({ executablePath: findBrowser() });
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
  });
  const phone = await context.newPage();
  phone.on('pageerror', (error) => errors.push(String(error)));
  phone.on('console', (message) => {
    if (message.type() === 'error') errors.push(message.text());
  });
  await phone.goto(url);
  return { phone, app: phone.frameLocator('iframe[title="禾苗册"]') };
}
