/*
 * Fills four families in the app's page, a small and a large one for each of two pages, and times
 * how soon each family's page shows its photos. The same call opens both kinds of page; what
 * differs is whether the family's moments went to the scan's model or to the album's model and the
 * upload queue. `measure` returns its times under the name of each page, and `benchPages` compares
 * their medians.
 */
import { chromium } from 'playwright';
import { findBrowser } from './browser.js';
import { checkFigure } from './check_figure.js';
import { fillAlbum } from './fill_album.js';
import { getMedian } from './get_median.js';
import { openAlbum } from './open_album.js';
import { serveSources } from './serve_sources.js';

/** Compares how soon the pages about a scan's finds and about the backup open with many photos and few. */
export async function benchPages() {
  const server = await serveSources();
  const [owner] = await fillAlbum(String(process.env.ALBUM_DATA), 1, 1);
  const browser = await chromium.launch({ executablePath: findBrowser() });
  const { app } = await openAlbum(browser, server.url, owner);
  const times = await app.locator('#app').evaluate(measure);
  await browser.close();
  await server.close();

  // The keys `confirm` and `queue` end up in the figure's text. Medians of 60 ms and 50 ms, for
  // instance, give a ratio of 1.2.
  for (const [name, { small, large }] of Object.entries(times)) {
    const [few, many] = [getMedian(small), getMedian(large)];
    const both = `${many.toFixed(1)} ms instead of ${few.toFixed(1)} ms`;
    checkFigure(
      many / few,
      1.5,
      `times as long until the ${name} page shows 5,000 photos as 50 (${both})`,
    );
  }
}

/** Runs on the app's page. */
async function measure() {
  /** @param {string} path */
  const load = (path) => import(path);
  const { FamilyItem } = await load('/src/family/family_item.ts');
  const { momentQueue, openMomentModel } = await load('/src/moments/engine/moment_stores.ts');
  const { ScanFlowModel } = await load('/src/scan/engine/scan_flow_model.ts');
  const { buildMoment, buildPhoto } = await load('/src/moments/stores/test_moments.ts');
  const { ScanOpenHelper } = await load('/src/scan/scan_open_helper.tsx');
  const { appNavigator } = await load('/src/toolkit/navigator/app_navigator.ts');

  /**
   * @param {string} familyId
   * @param {number} photoCount
   */
  const buildMoments = (familyId, photoCount) =>
    Array.from({ length: photoCount / 5 }, (_, place) => {
      // Five photos make a moment, so 50 photos give 10 moments and 5,000 give 1,000. A count that
      // five doesn't divide loses its rest. The family's id within the moment's id keeps moments
      // and paths of the four families apart.
      const id = `${familyId} ${place}`;
      const photos = Array.from({ length: 5 }, (_, index) => buildPhoto(`/${id} ${index}.jpg`, 0));
      // One day in milliseconds lies between neighbours, so no two moments share a time.
      return Object.assign(buildMoment(familyId, id, photos), { momentTime: place * 86_400_000 });
    });

  /** @param {number} photoCount */
  const fillScan = async (photoCount) => {
    const familyId = `scan of ${photoCount}`;
    await ScanFlowModel.scanningStart(familyId, { persistMode: true, clear: true });
    const moments = buildMoments(familyId, photoCount);
    // The inserts all start at once, and the family's id is handed out only when the last one is
    // done.
    await Promise.all(moments.map((moment) => ScanFlowModel.insertMoment(familyId, moment, [])));
    return familyId;
  };

  /** @param {number} photoCount */
  const fillBackup = async (photoCount) => {
    const familyId = `backup of ${photoCount}`;
    const moments = buildMoments(familyId, photoCount);
    await (await openMomentModel(familyId)).addMomentList(moments);
    momentQueue.startUpload();
    for (const moment of moments) momentQueue.addMomentItem(moment);
    momentQueue.endUpload();
    return familyId;
  };

  const findPage = () => [...document.querySelectorAll('main')].at(-1);

  /**
   * Gives how long it takes from the tap until the first photos have their places.
   * @param {string} familyId
   */
  const open = async (familyId) => {
    // Remembered before the tap, since a new page is told from the album by being another element.
    const album = findPage();
    const start = performance.now();
    // Not awaited, because the end of the timing is read from the document and not from this
    // promise.
    void ScanOpenHelper.openScanPage(FamilyItem.of({ familyId, groupType: 'parent' }));
    await new Promise((resolve) => {
      const observer = new MutationObserver(() => {
        const page = findPage();
        // The tiles are found by a part of their class name, so renaming that class in the styles
        // would leave this waiting.
        if (page === album || !page?.querySelector('[class*="_tile_"]')) return;
        observer.disconnect();
        resolve(undefined);
      });
      observer.observe(document.body, { childList: true, subtree: true });
    });
    // Asking for a size lays the page out.
    document.body.getBoundingClientRect();
    // Taken before the page closes, so that closing isn't counted.
    const time = performance.now() - start;
    appNavigator.top.close();
    // The next call takes the last `main` for the album, so the closed page must be gone from the
    // document first.
    while (findPage() !== album) await new Promise(requestAnimationFrame);
    return time;
  };

  /**
   * @param {string} few
   * @param {string} many
   */
  const compare = async (few, many) => {
    /** @type {number[]} */
    const small = [];
    /** @type {number[]} */
    const large = [];
    for (let i = 0; i < 40; i++) {
      small.push(await open(few));
      large.push(await open(many));
    }
    return { small, large };
  };
  // The entries are worked out in order: the scan pages have been timed before the queue gets its
  // first moment.
  return {
    confirm: await compare(await fillScan(50), await fillScan(5000)),
    queue: await compare(await fillBackup(50), await fillBackup(5000)),
  };
}
