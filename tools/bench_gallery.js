import { chromium } from 'playwright';
import { findBrowser } from './browser.js';
import { checkFigure } from './check_figure.js';
import { getMedian } from './get_median.js';
import { serveSources } from './serve_sources.js';

/**
 * Compares how long the app waits for its pages of the phone's gallery when that is large and when it
 * is small, and looks how soon a long video is there.
 */
export async function benchGallery() {
  const server = await serveSources();
  const browser = await chromium.launch({ executablePath: findBrowser() });
  const page = await browser.newPage();
  // Only the phone's modules are needed, not the phone on its desk.
  await page.route('**/empty', (route) => route.fulfill({ contentType: 'text/html', body: '' }));
  await page.goto(`${server.url}empty`);
  const { small, large, video } = await page.evaluate(measure);
  await browser.close();
  await server.close();

  const [few, many] = [getMedian(small), getMedian(large)];
  const means = `${many.toFixed(2)} ms instead of ${few.toFixed(2)} ms for six`;
  checkFigure(many / few, 1.5, `times as long for a page with 20,000 media as with 200 (${means})`);
  checkFigure(video / 1000, 2, 's until a video of 150 s is drawn');
}

/** Runs in the page. */
async function measure() {
  /** @param {string} path */
  const load = (path) => import(path);
  const { Phone } = await load('/phone/phone.ts');
  const { Messenger } = await load('/src/platform/channels/messenger.ts');
  const { wrapMessagePort } = await load('/src/platform/channels/host_port.ts');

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
  const { gallery } = large.phone;
  // What draws has to be loaded first.
  const [photo] = gallery.medias;
  await gallery.getFile(photo);
  const long = [...gallery.medias].find(({ duration }) => duration === 150_000);
  const startedAt = performance.now();
  await gallery.getFile(long);
  return { small: small.times, large: large.times, video: performance.now() - startedAt };
}
