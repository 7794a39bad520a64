/** @typedef {Awaited<ReturnType<typeof import('./fill_album.js').fillAlbum>>[number]} Owner */

/**
 * Opens the album on a phone of its owner's.
 * @param {import('playwright').Browser} browser
 * @param {string} url
 * @param {Owner | undefined} owner
 * @param {object} [options]
 * @param {'wifi' | 'mobile'} [options.network]
 * @param {(page: import('playwright').Page) => Promise<unknown>} [options.prepare] before the app starts
 */
export async function openAlbum(browser, url, owner, { network = 'wifi', prepare } = {}) {
  const login = {
    loginType: 0,
    loginTimeStamp: Date.now(),
    profile: { uid: owner?.uid, nickName: '妈妈', avatar: '' },
    credentials: { ticket: owner?.ticket, secret: owner?.secret },
  };
  const localStorage = Object.entries({
    'preference/has_agree_privacy_agreement': true,
    'phone/login': login,
    // So the app doesn't ask for them.
    'phone/settings': { network, notifications: 'granted' },
  }).map(([name, value]) => ({ name, value: JSON.stringify(value) }));
  const context = await browser.newContext({
    storageState: { cookies: [], origins: [{ origin: new URL(url).origin, localStorage }] },
    // Only the app shows, as on a real phone.
    viewport: { width: 375, height: 812 },
    // What glides takes as long with few moments as with many.
    reducedMotion: 'reduce',
  });
  const page = await context.newPage();
  await prepare?.(page);
  await page.goto(url);
  const app = page.frameLocator('iframe');
  await app.locator('article').first().waitFor();
  const input = await context.newCDPSession(page);
  return {
    page,
    app,
    /** What scrolls the family's timeline. */
    list: app.locator('[class*="_scroller_"]:has(article)').first(),
    input,

    async weighHeap() {
      await input.send('HeapProfiler.collectGarbage');
      return (await input.send('Runtime.getHeapUsage')).usedSize;
    },
  };
}
