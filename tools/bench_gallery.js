import { chromium } from 'playwright';
import { findBrowser } from './browser.js';
import { checkFigure } from './check_figure.js';
import { getMedian } from './get_median.js';
import { serveSources } from './serve_sources.js';

/**
 * Compares how long the app waits for its pages of the phone's gallery when that is large and when it
 * is small, and for a photo during a backup and without one. Looks how soon a long video is there.
 */
export async function benchGallery() {
  const server = await serveSources();
  const browser = await chromium.launch({ executablePath: findBrowser() });
  const page = await browser.newPage();
  // Only the phone's modules are needed, not the phone on its desk.
  await page.route('**/empty', (route) => route.fulfill({ contentType: 'text/html', body: '' }));
  // The server has all files already.
  await page.route('**/upload', (route) => route.fulfill({ json: { data: { fid: '1' } } }));
  await page.goto(`${server.url}empty`);
  const { small, large, video, quiet, busy } = await page.evaluate(measure);
  await browser.close();
  await server.close();

  const [few, many] = [getMedian(small), getMedian(large)];
  const means = `${many.toFixed(2)} ms instead of ${few.toFixed(2)} ms for six`;
  checkFigure(many / few, 1.5, `times as long for a page with 20,000 media as with 200 (${means})`);
  checkFigure(video / 1000, 2, 's until a video of 150 s is drawn');
  const [alone, together] = [getMedian(quiet), getMedian(busy)];
  const both = `${together.toFixed(0)} ms instead of ${alone.toFixed(0)} ms`;
  checkFigure(
    together / alone,
    1.5,
    `times as long for a photo during a backup as without (${both})`,
  );
}

/** Runs in the page. */
async function measure() {
  /** @param {string} path */
  const load = (path) => import(path);
  const { Phone } = await load('/phone/phone.ts');
  const { Messenger } = await load('/src/platform/channels/messenger.ts');
  const { wrapMessagePort } = await load('/src/platform/channels/host_port.ts');
  const { UploadState } = await load('/src/platform/host_api/upload_channel.ts');

  /** @param {number} count */
  const startPhone = (count) => {
    const phone = new Phone();
    phone.settings.change({ photos: 'granted' });
    phone.gallery.setCount(count);
    const { port1, port2 } = new MessageChannel();
    const app = new Messenger();
    app.connect(wrapMessagePort(port1));
    phone.app.connect(wrapMessagePort(port2));
    /** @type {number[]} */
    const times = [];
    return {
      phone,
      app,
      times,
      /** @param {number} start */
      async readPages(start) {
        const startedAt = performance.now();
        for (let index = start; index < start + 192; index += 32) {
          await app.call('jux_media_plugin', 'loadMediasWithOption', {
            excludeLike: ['screenshot', '.heic', '.mov'],
            startIndex: index,
            expectCount: 32,
          });
        }
        times.push(performance.now() - startedAt);
      },
    };
  };

  const small = startPhone(200);
  const large = startPhone(20_000);
  // In turns, so that whatever else keeps the machine busy meets both. The large gallery is read
  // once, and the small one as often, each time from the beginning.
  for (let start = 0; start < 18_000; start += 192) {
    small.phone.gallery.setCount(200);
    await small.readPages(0);
    await large.readPages(start);
  }
  const { phone, app } = large;
  const { gallery } = phone;
  // What draws has to be loaded first.
  const [photo] = gallery.medias;
  await gallery.getFile(photo);
  const long = [...gallery.medias].find(({ duration }) => duration === 150_000);
  const startedAt = performance.now();
  await gallery.getFile(long);
  const video = performance.now() - startedAt;

  await phone.account.logInAs('13700000001');
  /** @type {Set<string>} */
  const uploads = new Set();
  app.handle('jux_qiv_plugin', (/** @type {string} */ _, /** @type {any} */ report) => {
    if (report.state === UploadState.Started) uploads.add(report.record_id);
    if (report.state === UploadState.Uploaded) uploads.delete(report.record_id);
  });
  await app.call('jux_qiv_plugin', 'setupConfig', {
    CONFIG_PRE_URL: `${location.origin}/upload`,
    CONFIG_THREAD_COUNT: 3,
  });
  /** @param {number} count */
  const waitForUploads = async (count) => {
    while (uploads.size !== count) await new Promise((resolve) => setTimeout(resolve, 10));
  };
  /** @param {{ path: string }} photo */
  const timeFile = async ({ path }) => {
    const startedAt = performance.now();
    await app.call('host', 'openFile', { path });
    return performance.now() - startedAt;
  };
  const videos = [...gallery.medias].filter(({ duration }) => duration < 60_000);
  // All of one size.
  const photos = [...gallery.medias].filter(({ width }) => width === 1632);
  /** @type {number[]} */
  const quiet = [];
  /** @type {number[]} */
  const busy = [];
  for (let round = 0; round < 30; round++) {
    quiet.push(await timeFile(photos.pop()));
    const photo = photos.pop();
    // The photo's own upload waits, too.
    const data = [videos.pop(), photos.pop(), photo].map(({ path }) => ({
      file_path: path,
      ext_info: { is_video_cover: false },
    }));
    await app.call('jux_qiv_plugin', 'createUpload', { pause: false, data });
    await waitForUploads(data.length);
    busy.push(await timeFile(photo));
    await waitForUploads(0);
  }
  return { small: small.times, large: large.times, video, quiet, busy };
}
