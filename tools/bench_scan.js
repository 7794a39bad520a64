import { chromium } from 'playwright';
import { findBrowser } from './browser.js';
import { checkFigure } from './check_figure.js';
import { serveSources } from './serve_sources.js';

/**
 * Compares how long a scan of 10,000 photos takes with the time that the phone itself needs, and counts
 * the frames that the daily scan costs where 20,000 photos are known.
 */
export async function benchScan() {
  const server = await serveSources();
  const browser = await chromium.launch({ executablePath: findBrowser() });
  const openPage = async () => {
    const page = await browser.newPage();
    // Only the modules of phone and app are needed, not their pages.
    await page.route('**/empty', (route) => route.fulfill({ contentType: 'text/html', body: '' }));
    await page.goto(`${server.url}empty`);
    return page;
  };
  const scanPage = await openPage();
  const { scan, phone, count } = await scanPage.evaluate(measure);
  await scanPage.close();
  const frames = await (await openPage()).evaluate(timeDailyScan);
  await browser.close();
  await server.close();

  const means = `${(scan / 1000).toFixed(1)} s instead of ${(phone / 1000).toFixed(1)} s`;
  checkFigure(
    scan / phone,
    1.1,
    `times as long for a scan of ${count} media as for the phone's part (${means})`,
  );
  const longest = Math.max(...frames).toFixed(0);
  checkFigure(
    frames.filter((time) => time > 25).length,
    0,
    `of ${frames.length} frames take more than 25 ms while 20,000 known media are listed (the longest ${longest} ms)`,
  );
}

/** Runs in the page. Gives how long each frame took. */
async function timeDailyScan() {
  /** @param {string} path */
  const load = (path) => import(path);
  const { Phone } = await load('/phone/phone.ts');
  const { wrapMessagePort } = await load('/src/platform/channels/host_port.ts');
  const { host } = await load('/src/platform/channels/messenger.ts');
  const phone = new Phone();
  phone.settings.change({ photos: 'granted' });
  await phone.gallery.setCount(20_000);
  const { port1, port2 } = new MessageChannel();
  host.connect(wrapMessagePort(port1));
  phone.app.connect(wrapMessagePort(port2));

  const { FamilyItem } = await load('/src/family/family_item.ts');
  const { openMomentModel } = await load('/src/moments/engine/moment_stores.ts');
  const { GalleryReader } = await load('/src/scan/engine/gallery_reader.ts');
  const { scanTimes } = await load('/src/scan/engine/scan_times.ts');
  const { findNewMedias } = await load('/src/scan/increase/find_new_medias.ts');
  const { IncreaseFamily } = await load('/src/scan/increase/increase_family.ts');
  const { waitForRest } = await load('/src/scan/increase/wait_for_rest.ts');
  const familyId = 'known';
  const published = await openMomentModel(familyId);
  await published.settle(await new GalleryReader({}).read(20_000));
  scanTimes.setFirstScanStartTime(familyId, 1);
  scanTimes.setLastScanStartTime(familyId, 1);
  await waitForRest();

  /** @type {number[]} */
  const frames = [];
  let last = performance.now();
  /** @param {number} now */
  const count = (now) => {
    frames.push(now - last);
    last = now;
    frame = requestAnimationFrame(count);
  };
  let frame = requestAnimationFrame(count);
  const family = FamilyItem.of({ familyId, groupType: 'parent' });
  const admitted = await IncreaseFamily.admit(family, Date.now());
  const found = await findNewMedias([admitted], () => false);
  cancelAnimationFrame(frame);
  if (found.length > 0) throw new Error(`${found.length} known media count as new`);
  return frames;
}

/** Runs in the page. */
async function measure() {
  /** @param {string} path */
  const load = (path) => import(path);
  const { storage } = await load('/phone/storage.ts');
  storage.write('detectionTime', 2);
  const { Phone } = await load('/phone/phone.ts');
  const { wrapMessagePort } = await load('/src/platform/channels/host_port.ts');
  const { host } = await load('/src/platform/channels/messenger.ts');
  const phone = new Phone();
  phone.settings.change({ photos: 'granted' });
  await phone.gallery.setCount(10_000);
  const { port1, port2 } = new MessageChannel();
  host.connect(wrapMessagePort(port1));
  phone.app.connect(wrapMessagePort(port2));

  const { FamilyItem, KidItem } = await load('/src/family/family_item.ts');
  const { eventBus } = await load('/src/shell/events/event_bus.ts');
  const { JuxKpxPlugin } = await load('/src/shell/plugins/jux_kpx_plugin.ts');
  const { ScanDetectManager } = await load('/src/scan/engine/scan_detect_manager.ts');

  let count = 0;
  eventBus.on('SDM_EVENT_END_DETECT', () => {
    count++;
  });
  const end = new Promise((resolve) => eventBus.on('SDM_EVENT_END_SCAN', resolve));

  /** @type {[channel: string, method: string, args: any][]} */
  const calls = [];
  let isReplaying = false;
  let phoneTime = 0;
  const { call } = host;
  /** Makes the scan's last calls again, each as soon as the one before is answered. */
  const replay = async () => {
    isReplaying = true;
    const start = performance.now();
    for (const [channel, method, args] of calls.splice(0)) {
      if (method === 'detectBaby') {
        await new Promise((resolve) => {
          const callback = () => {
            resolve(undefined);
            return false;
          };
          JuxKpxPlugin.invokeMethodWithCallback(method, callback, args.data);
        });
      } else if (channel === 'jux_media_plugin') await host.call(channel, method, args);
      else if (channel === 'jux_kpx_plugin') void host.call(channel, method, args);
    }
    phoneTime += performance.now() - start;
    isReplaying = false;
  };
  /** @param {typeof calls[0]} args */
  host.call = async (...args) => {
    // In turns, so that whatever else keeps the machine busy meets both.
    if (args[1] === 'detectBaby' && !isReplaying && calls.length > 500) await replay();
    if (!isReplaying) calls.push(args);
    return call.apply(host, args);
  };

  const start = performance.now();
  // Nobody is logged in, so it is somebody else's family.
  const family = FamilyItem.of({ familyId: 'bench', kids: [KidItem.of({ bornedDate: 0 })] });
  await ScanDetectManager.startScanDetect(family);
  await end;
  const scan = performance.now() - start - phoneTime;
  await replay();
  return { scan, phone: phoneTime, count };
}
