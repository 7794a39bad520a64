/*
 * Starts the sources' server and a browser, sends `measure` into the app's page and turns what
 * comes back into two checked figures. `measure` works on the app's own modules instead of its
 * screens: it times upload reports for two made-up families in turns, then counts file writes
 * while the album's own family gets new moments. Playwright sends `measure` as source text, so it
 * can use nothing from this module's scope and loads its modules itself.
 */
import { chromium } from 'playwright';
import { findBrowser } from './browser.js';
import { checkFigure } from './check_figure.js';
import { fillAlbum } from './fill_album.js';
import { getMedian } from './get_median.js';
import { openAlbum } from './open_album.js';
import { serveSources } from './serve_sources.js';

/**
 * Compares how long the backup takes with the news of an upload when the phone has many photos and when
 * it has few, and counts how often many new moments have the timeline's cache written.
 */
export async function benchBackup() {
  const server = await serveSources();
  const [owner] = await fillAlbum(String(process.env.ALBUM_DATA), 1, 1);
  if (!owner) throw new Error('Nobody has a phone');
  const browser = await chromium.launch({ executablePath: findBrowser() });
  const { app } = await openAlbum(browser, server.url, owner);
  // The page's element comes first, hence the unused parameter of `measure`, and the family's id
  // second. The lists of times come back as copies.
  const { small, large, writes } = await app.locator('#app').evaluate(measure, owner.familyId);
  await browser.close();
  await server.close();

  const [few, many] = [getMedian(small), getMedian(large)];
  const means = `${many.toFixed(2)} ms instead of ${few.toFixed(2)} ms`;
  checkFigure(
    many / few,
    1.5,
    `times as long for the news of an upload with 10,000 stored media as with 100 (${means})`,
  );
  checkFigure(writes, 1, 'times the cache of a timeline is written for 500 new moments');
}

/**
 * Runs on the app's page.
 * @param {Element} _
 * @param {string} familyId
 */
async function measure(_, familyId) {
  /** @param {string} path */
  const load = (path) => import(path);
  // A browser keeps one instance of a module per address. What the app has loaded from the same
  // address is therefore shared with it, and a change made here reaches the app as well.
  const { files } = await load('/src/platform/files.ts');
  const { MomentManager } = await load('/src/moments/engine/moment_manager.ts');
  const { openMomentModel } = await load('/src/moments/engine/moment_stores.ts');
  const { onUploadStateChange } = await load('/src/moments/engine/upload_reports.ts');
  const { MomentControllerManager } = await load('/src/moments/cards/moment_controller_manager.ts');
  const { FeedItem } = await load('/src/moments/feed_item.ts');
  const { MediaItem } = await load('/src/moments/media/media_item.ts');
  const { MomentItem } = await load('/src/moments/media/moment_item.ts');
  const { UploadInfo } = await load('/src/moments/media/upload_info.ts');
  const { UploadReport } = await load('/src/moments/upload/upload_report.ts');
  const { UploadSwitchConfig } = await load('/src/moments/upload/upload_switch_config.ts');
  // No file goes out meanwhile.
  UploadSwitchConfig.scanDetectStart();

  /**
   * @param {string} familyId
   * @param {number} count
   */
  const buildMoments = (familyId, count) =>
    Array.from({ length: count }, (_, place) => {
      const moment = MomentItem.buildMoment(place);
      const media = MediaItem.of({ path: `/${place}.jpg`, mediaType: 1 });
      return Object.assign(moment, { familyId, medias: [media] });
    });

  /** @param {number} count */
  const startRun = async (count) => {
    const familyId = `family of ${count}`;
    const moments = buildMoments(familyId, count);
    // Each moment has one photo, so the moment's id can serve as the record's id too, and `report`
    // can build its news from that id alone.
    for (const { momentId, medias } of moments) {
      medias[0].uploadInfo = UploadInfo.of({ recordId: momentId, state: 0 });
    }
    const model = await openMomentModel(familyId);
    await model.addMomentList(moments);
    for (const moment of moments) MomentManager.momentQueueModel.addMomentItem(moment);
    /** @type {number[]} */
    const times = [];
    return {
      times,
      /** @param {number} place */
      async report(place) {
        const { momentId } = moments[place] ?? {};
        const ids = { spaceId: familyId, parentId: momentId, recordId: momentId };
        const news = UploadReport.of({ ...ids, state: 1 });
        await onUploadStateChange(news);
        // Now the disk has nothing to write, which takes long for all and would hide the rest.
        const startedAt = performance.now();
        await onUploadStateChange(news);
        times.push(performance.now() - startedAt);
      },
    };
  };
  // Both families are complete before the first report, so no time includes building or storing
  // moments.
  const small = await startRun(100);
  const large = await startRun(10_000);
  // In turns, so that a busy spell of the machine meets both. Places 0 to 99 are all moments of
  // the small family and the first hundredth of the large one.
  for (let place = 0; place < 100; place++) {
    await small.report(place);
    await large.report(place);
  }

  // The ranks are 0 and 9223372036854775807, the largest signed 64-bit number. A plain number
  // would round that to ...808, hence the BigInt.
  const ends = ['0', String(2n ** 63n - 1n)].map((rank) => FeedItem.of({ id: rank, rank }));
  await MomentControllerManager.insertCard(familyId, ends);
  const before = await MomentControllerManager.getCacheItems(familyId);
  let writes = 0;
  // The original is called without `files` as its `this`, so it must not need one. The replacement
  // comes after the two cards are inserted and stays until the browser closes.
  const { write } = files;
  files.write = (/** @type {string} */ path, /** @type {string} */ content) => {
    if (path.includes('/feed/')) writes++;
    return write(path, content);
  };
  await MomentManager.addMomentList(familyId, buildMoments(familyId, 500));
  const cards = await MomentControllerManager.getCacheItems(familyId);
  const added = cards.length - before.length;
  // Without the new moments in the timeline, a low count of writes would mean nothing. The
  // difference leaves out the two cards from above and whatever the family had before.
  if (added !== 500) throw new Error(`The timeline has got ${added} moments`);
  return { small: small.times, large: large.times, writes };
}
