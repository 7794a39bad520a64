import { setTimeout as sleep } from 'node:timers/promises';
import {
  type Browser,
  type CDPSession,
  chromium,
  type JSHandle,
  type Page,
  type Route,
} from 'playwright';
import { findBrowser } from '../browser.js';

type Steps = typeof import('../../journeys/backup_steps');

const mother = '13700000021';

/** A phone in a browser of its own, and what its owner does with it. */
export class Phone {
  /** What has gone wrong on its pages. */
  readonly errors: string[] = [];
  #steps: Promise<JSHandle<Steps>> | undefined;
  /** The panel takes one hand at a time. */
  #lastTouch: Promise<unknown> = Promise.resolve();

  private constructor(
    private readonly browser: Browser,
    private readonly page: Page,
    private readonly session: CDPSession,
    private readonly url: string,
  ) {}

  static async open(url: string) {
    const browser = await chromium.launch({ executablePath: findBrowser() });
    const values = {
      'preference/has_agree_privacy_agreement': true,
      'phone/settings': { photos: 'granted', notifications: 'granted' },
    };
    const localStorage = Object.entries(values).map(([name, value]) => ({
      name,
      value: JSON.stringify(value),
    }));
    const context = await browser.newContext({
      storageState: { cookies: [], origins: [{ origin: new URL(url).origin, localStorage }] },
      locale: 'zh-CN',
      timezoneId: 'Asia/Shanghai',
      viewport: { width: 1280, height: 900 },
    });
    const page = await context.newPage();
    const phone = new Phone(browser, page, await context.newCDPSession(page), url);
    page.on('pageerror', ({ stack, message }) => phone.errors.push(stack || message));
    await page.clock.install();
    await page.goto(url);
    return phone;
  }

  close() {
    return this.browser.close();
  }

  /** Gives a module of the journeys, which ends with the app. */
  async load<Module>(file: string) {
    const app = this.page.frameLocator('iframe[title="禾苗册"]').locator('#app > *').first();
    return (await app.evaluateHandle(`steps['/journeys/${file}']()`)) as JSHandle<Module>;
  }

  /** Has the app do something. Gives nothing if it has ended meanwhile, or has failed. */
  async ask<Args, Result>(
    step: (steps: Steps, args: Args) => Promise<Result> | Result,
    args: Args,
  ): Promise<Result | undefined> {
    this.#steps ??= this.load<Steps>('backup_steps.ts');
    const steps = this.#steps;
    try {
      // biome-ignore lint/suspicious/noExplicitAny: Playwright has its own types for what it sends.
      return (await (await steps).evaluate(step as any, args)) as Result;
    } catch {
      if (this.#steps === steps) this.#steps = undefined;
      return undefined;
    }
  }

  /** Has somebody else decide on a family's calls of that name, until the returned function is called. */
  async meet(call: string, familyId: string, decide: (route: Route) => unknown) {
    const url = new RegExp(`/${call}\\?.*family_id=${familyId}`);
    await this.page.route(url, decide);
    return () => this.page.unroute(url, decide);
  }

  /** Puts the phone's clock forward, in milliseconds. What is due by then comes at once. */
  async pass(time: number) {
    await this.page.clock.fastForward(time);
  }

  choose(name: string) {
    return this.#touch(() => this.page.getByText(name, { exact: true }).first().click());
  }

  /** The phone's own components begin anew, too. */
  restart() {
    return this.#touch(() => this.page.reload());
  }

  restartApp() {
    return this.#touch(async () => {
      const app = this.page.frames().find((frame) => frame.url().includes('/app.html'));
      await app?.goto(`${this.url}app.html`);
    });
  }

  /** The app asks for it when it has missed the user's families. */
  async retry() {
    const button = this.page.frameLocator('iframe').getByText('重试', { exact: true });
    if (await button.isVisible()) await button.click({ timeout: 2000 }).catch(() => {});
  }

  logOut() {
    return this.#touch(() => this.#logOutButton.click());
  }

  /** Tries until there is a network and a server. */
  async logIn(phoneNumber = mother) {
    for (let i = 0; i < 100; i++) {
      if (await this.#touch(() => this.#tryToLogIn(phoneNumber))) return;
      await sleep(200);
    }
    throw new Error('Nobody can log in');
  }

  async #tryToLogIn(phoneNumber: string) {
    const timeout = 2000;
    try {
      if (await this.#logOutButton.isVisible()) return true;
      await this.page.getByRole('textbox', { name: 'Phone number' }).fill(phoneNumber, { timeout });
      await this.page.getByRole('button', { name: 'Log in', exact: true }).click({ timeout });
      await this.#logOutButton.waitFor({ timeout });
      return true;
    } catch {
      return false;
    }
  }

  /** Leaves the phone no room, or all that it wants. */
  async fillDisk(isFull: boolean) {
    const quotaSize = isFull ? 1 : undefined;
    const { origin } = new URL(this.url);
    await this.session.send('Storage.overrideQuotaForOrigin', { origin, quotaSize });
  }

  get #logOutButton() {
    return this.page.getByRole('button', { name: 'Log out' });
  }

  #touch<Result>(step: () => Promise<Result>) {
    const touch = this.#lastTouch.then(step);
    this.#lastTouch = touch.catch(() => {});
    return touch;
  }
}
