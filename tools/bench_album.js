import { chromium } from 'playwright';
import { findBrowser } from './browser.js';
import { checkFigure } from './check_figure.js';
import { fillAlbum } from './fill_album.js';
import { fillTimelines } from './fill_timelines.js';
import { getMedian } from './get_median.js';
import { openAlbum } from './open_album.js';
import { serveApp } from './serve_app.js';
import { serveSources } from './serve_sources.js';
import { timeScrolling } from './time_scrolling.js';

/**
 * @import { Browser, BrowserContext, Page } from 'playwright'
 * @import { Owner } from './open_album.js'
 */

const starts = 15;
const switches = 40;

/** So many rounds go down so many screens each. */
const rounds = 10;
const screens = 10;

/**
 * Looks whether the album opens as fast on a phone that has published much, whether its families come to
 * the front as fast when their timelines are long, and what it costs that videos play in them.
 */
export async function benchAlbum() {
  const sources = await serveSources();
  const server = await serveApp();
  const [owner] = await fillAlbum(String(process.env.ALBUM_DATA), 2, 1, 2);
  if (!owner) throw new Error('Nobody has a phone');
  const browser = await chromium.launch({ executablePath: findBrowser() });
  await compareStarts(browser, server.url, owner, sources.url);
  await sources.close();
  await compareSwitches(browser, server.url, owner);
  await compareNetworks(browser, server.url, owner);
  await browser.close();
  await server.close();
}

/**
 * @param {Browser} browser
 * @param {string} url
 * @param {Owner} owner
 * @param {string} sourcesUrl
 */
async function compareStarts(browser, url, owner, sourcesUrl) {
  const phones = [];
  for (const count of [20, 20_000]) {
    const { page } = await openAlbum(browser, url, owner, {
      prepare: (page) => publishPhotos(page, url, sourcesUrl, owner.familyId, count),
    });
    const context = page.context();
    await page.close();
    phones.push(() => start(context, url));
  }
  const [few, many] = await compare(starts, phones);
  await closePhones(browser);
  const both = `${many.toFixed(0)} ms instead of ${few.toFixed(0)} ms`;
  checkFigure(
    many / few,
    1.5,
    `times as long until the album opens with 20,000 photos from this phone as with 20 (${both})`,
  );
}

/**
 * Leaves a phone with photos that it has published, ten in each moment.
 * @param {Page} page
 * @param {string} url
 * @param {string} sourcesUrl serves the modules that store them
 * @param {string} familyId
 * @param {number} count
 */
async function publishPhotos(page, url, sourcesUrl, familyId, count) {
  await page.route(`${url}**`, async (route) => {
    const { pathname, search } = new URL(route.request().url());
    if (pathname === '/empty') await route.fulfill({ contentType: 'text/html', body: '' });
    else {
      const response = await route.fetch({ url: new URL(pathname + search, sourcesUrl).href });
      await route.fulfill({ response });
    }
  });
  await page.goto(`${url}empty`);
  await page.evaluate(storePhotos, { familyId, count });
  await page.unroute(`${url}**`);
}

/**
 * Runs in the page.
 * @param {{ familyId: string, count: number }} photos
 */
async function storePhotos({ familyId, count }) {
  /** @param {string} path */
  const load = (path) => import(path);
  const { MediaItem } = await load('/src/moments/media/media_item.ts');
  const { MomentItem } = await load('/src/moments/media/moment_item.ts');
  const { ThumbnailInfo } = await load('/src/moments/media/thumbnail_info.ts');
  const { UploadInfo } = await load('/src/moments/media/upload_info.ts');
  const { MomentModel } = await load('/src/moments/stores/moment_model.ts');
  const moments = Array.from({ length: count / 10 }, (_, place) => {
    const moment = new MomentItem(place * 3_600_000, `published ${place}`);
    moment.familyId = familyId;
    moment.medias = Array.from({ length: 10 }, (_, index) => {
      const name = `IMG_${place * 10 + index}.jpg`;
      const path = `/storage/emulated/0/DCIM/Camera/${name}`;
      const size = { width: 4000, height: 3000 };
      return MediaItem.of({
        ...size,
        path,
        size: 3_000_000,
        displayName: name,
        mediaType: 1,
        mimeType: 'image/jpeg',
        dateAdded: moment.momentTime,
        dateModified: moment.momentTime,
        dateTaken: moment.momentTime,
        clientId: `0123456789abcdef/${name}`,
        serverIndex: index,
        thumbnailInfo: ThumbnailInfo.of({ ...size, thumbnail: path }),
        uploadInfo: UploadInfo.of({ recordId: name, state: 3, fid: name, format: 'image/jpeg' }),
      });
    });
    return moment;
  });
  await new MomentModel(familyId).addMomentList(moments);
}

/**
 * Starts the app on a phone, and gives after how long its first card takes a tap, in milliseconds.
 * @param {BrowserContext} context
 * @param {string} url
 */
async function start(context, url) {
  const page = await context.newPage();
  /** @type {Promise<number>} */
  const time = new Promise((resolve) => page.exposeFunction('tellTime', resolve));
  await page.addInitScript(() => {
    const look = () => {
      const box = document.querySelector('article')?.getBoundingClientRect();
      const hit = box && document.elementFromPoint(box.x + box.width / 2, box.y + 20);
      if (!hit?.closest('article')) setTimeout(look, 5);
      // What the page does next would keep a tap waiting.
      else setTimeout(() => Object(window).tellTime(performance.now()));
    };
    look();
  });
  await page.goto(url);
  const result = await time;
  await page.close();
  return result;
}

/**
 * @param {Browser} browser
 * @param {string} url
 * @param {Owner} owner
 */
async function compareSwitches(browser, url, owner) {
  const phones = [];
  for (const count of [10, 10_000]) {
    const { list, app } = await openAlbum(browser, url, owner, {
      prepare: (page) => fillTimelines(page, count),
    });
    const tabs = app.locator('[role="tab"][data-tab]');
    let front = 0;
    const show = () => {
      front = 1 - front;
      return tabs.nth(front).evaluate(switchFamily);
    };
    // Each family has its list from the first look at it on.
    await show();
    await list.page().waitForTimeout(3000);
    phones.push(show);
  }
  const [few, many] = await compare(switches, phones);
  await closePhones(browser);
  const both = `${many.toFixed(1)} ms instead of ${few.toFixed(1)} ms`;
  checkFigure(
    many / few,
    1.2,
    `times as long until a family with 10,000 moments is there as one with 10 (${both})`,
  );
}

/**
 * Taps a family's avatar, and gives how long it takes until the first of its cards takes a tap.
 * @param {Element} tab
 */
async function switchFamily(tab) {
  const findCard = () =>
    [250, 350, 450]
      .map((y) => document.elementFromPoint(innerWidth / 2, y)?.closest('article'))
      .find(Boolean);
  const before = findCard();
  const start = performance.now();
  if (tab instanceof HTMLElement) tab.click();
  for (let card = before; !card || card === before; card = findCard()) {
    await new Promise((resolve) => setTimeout(resolve));
  }
  return performance.now() - start;
}

/**
 * @param {Browser} browser
 * @param {string} url
 * @param {Owner} owner
 */
async function compareNetworks(browser, url, owner) {
  const phones = [];
  for (const network of /** @type {const} */ (['mobile', 'wifi'])) {
    const phone = await openAlbum(browser, url, owner, {
      network,
      prepare: (page) => fillTimelines(page, 10_000, { hasVideos: true }),
    });
    phones.push({ ...phone, frames: /** @type {number[]} */ ([]) });
  }
  const [mobile, wifi] = phones;
  if (!mobile || !wifi) return;
  let before = 0;
  const distances = Array.from({ length: screens }, () => -700);
  for (let round = 0; round < rounds; round++) {
    for (const { list, input, frames } of phones) {
      frames.push(...(await timeScrolling(list, input, distances, 400)));
    }
    if (round === 0) before = await wifi.weighHeap();
  }
  const growth = ((await wifi.weighHeap()) / before - 1) * 100;
  const [few, many] = [mobile, wifi].map(({ frames }) => getSlowShare(frames));
  await closePhones(browser);
  const both = `${many?.toFixed(1)} % instead of ${few?.toFixed(1)} %`;
  checkFigure(
    Number(many) - Number(few),
    2,
    `% more frames take over 25 ms where videos play in the timeline (${both})`,
  );
  checkFigure(growth, 10, `% more memory after ${rounds * screens} screens than after ${screens}`);
}

/** @param {number[]} frames */
function getSlowShare(frames) {
  return (frames.filter((time) => time > 25).length / frames.length) * 100;
}

/**
 * Gives the medians of what two phones measure. They take turns, so that whatever else keeps the machine
 * busy meets both.
 * @param {number} count
 * @param {(() => Promise<number>)[]} phones
 */
async function compare(count, phones) {
  /** @type {number[][]} */
  const times = phones.map(() => []);
  for (let i = 0; i < count; i++) {
    for (const [place, measure] of phones.entries()) times[place]?.push(await measure());
  }
  const [few = 0, many = 0] = times.map(getMedian);
  return /** @type {const} */ ([few, many]);
}

/** @param {Browser} browser */
async function closePhones(browser) {
  for (const context of browser.contexts()) await context.close();
}
