import { beforeEach, expect, type MockInstance, onTestFinished, test, vi } from 'vitest';
import { FamilyData, FamilyItem, KidItem } from '../../family/family_item';
import { FamilyModel } from '../../family/family_model';
import { VogDownloaderManager } from '../../interactions/downloads/vog_downloader_manager';
import { openMomentModel } from '../../moments/engine/moment_stores';
import { MomentModel } from '../../moments/stores/moment_model';
import { buildMoment, buildPhoto } from '../../moments/stores/test_moments';
import { device } from '../../platform/device';
import { preferences } from '../../platform/preferences';
import { eventBus } from '../../shell/events/event_bus';
import { JuxBaseframeworkPlugin } from '../../shell/plugins/jux_baseframework_plugin';
import { juxCmsPlugin } from '../../shell/plugins/jux_cms_plugin';
import { JuxKpxPlugin } from '../../shell/plugins/jux_kpx_plugin';
import { zqAccountPlugin } from '../../shell/plugins/zq_account_plugin';
import { UserTrack } from '../../telemetry/user_track';
import { PermissionHelper } from '../../ui/permission_helper/permission_helper';
import { dailyFinds } from '../engine/daily_finds';
import { ScanFlowModel } from '../engine/scan_flow_model';
import { scanState } from '../engine/scan_state';
import { scannedFamilies, scanTimes } from '../engine/scan_times';
import { TestGallery, type TestMedia } from '../engine/test_gallery';
import { increaseLog } from './increase_log';
import { day } from './increase_times';
import { ScanIncreaseManager } from './scan_increase_manager';
import { decreaseScanInfoDay, getScanIncreaseInfo } from './scan_increase_tools';

let gallery: TestGallery;
let families: FamilyItem[];
let track: MockInstance<UserTrack['custom']>;
let now: number;
const onResult = vi.fn();

beforeEach(() => {
  vi.spyOn(console, 'info').mockReturnValue();
  vi.spyOn(PermissionHelper, 'hasImagePermission').mockResolvedValue(true);
  vi.spyOn(juxCmsPlugin, 'getParamConfig').mockResolvedValue('');
  vi.spyOn(FamilyModel, 'getFamilies').mockImplementation(async () =>
    FamilyData.of({ data: families }),
  );
  track = vi.spyOn(UserTrack.prototype, 'custom').mockResolvedValue(null);
  gallery = new TestGallery();
  families = [];
  now = Date.now() - 1000;
  onResult.mockClear();
  onTestFinished(eventBus.on('SIM_EVENT_SCAN_INCREASE_RESULT', onResult));
});

/** A preference of the user. */
const get = (key: string) => preferences.getInt(`7-${key}`);
const set = (key: string, value: number) => preferences.set(`7-${key}`, value);

/** Puts the user into a family that has published something, and gives its id. */
function addFamily(groupType = 'parent', lastMoment = 1) {
  const familyId = crypto.randomUUID();
  families.push(FamilyItem.of({ familyId, groupType, roleType: 'mama' }));
  set(`${familyId}-RecentlyPublishNewMoTime`, lastMoment);
  return familyId;
}

/** Photos that came so many milliseconds before a time. All but "/no" show a child. */
const takePhotos = (time: number, photos: Record<string, number>): TestMedia[] =>
  Object.entries(photos).map(([path, before]) => ({
    path,
    dateAdded: time - before,
    isChild: path !== '/no',
  }));

const getFinds = async (familyId = '') =>
  (await ScanIncreaseManager.getValidMedias(familyId)).map((media) => media.localIdentifier);

/** Its end is written only after its result is told. */
async function scan() {
  const count = onResult.mock.calls.length;
  const start = Date.now();
  await ScanIncreaseManager.check();
  await expect.poll(() => onResult.mock.calls.length).toBe(count + 1);
  await expect.poll(() => get('LastScanIncreaseCheckTime')).toBeGreaterThanOrEqual(start);
}

/** Looks again, with the clock a day later. */
async function scanNextDay() {
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + day });
  onTestFinished(() => void vi.useRealTimers());
  await scan();
}

test('each family gets the babies since it was last asked, with the photos of their bursts', async () => {
  const [mine, grandchildren, friends] = ['parent', 'grand_parent', 'friend'].map((group) =>
    addFamily(group),
  );
  set(`${grandchildren}-LastScanIncreaseStartTime`, now - 2500);
  gallery.medias = [
    { path: '/long', dateAdded: now, mediaType: 3, duration: 120_001 },
    ...takePhotos(now, { '/a': 0, '/b': 1000, '/c': 2500, '/d': 4000, '/no': 4500, '/e': 9000 }),
    { path: '/short', dateAdded: now - 10_000, mediaType: 3, duration: 3000 },
  ];
  await scan();
  expect(gallery.detected).toEqual(['/a', '/no', '/e', '/short']);
  expect(await getFinds(mine)).toEqual(['/a', '/b', '/c', '/d', '/e', '/short']);
  expect(await getFinds(grandchildren)).toEqual(['/a', '/b', '/c']);
  expect(await getFinds(friends)).toEqual([]);
  await expect
    .poll(() => track.mock.calls)
    .toMatchObject([
      ['scan_start', { type: 'addscan', familyid: mine, scanamount: '7' }],
      [
        'scan_done',
        { donereason: 'maxamount', imageprocessamount: '7', skipped: '3', finalamount: '6' },
      ],
    ]);

  // Two finds are not worth an offer.
  gallery.medias = takePhotos(now, { '/f': 0, '/g': 1 });
  set('LastScanIncreaseCheckTime', now - day);
  await scan();
  expect(await getFinds(mine)).toEqual([]);
});

test('what is published, dropped, left out or saved from the album is not offered again', async () => {
  const family = addFamily();
  const old = takePhotos(now, { '/a': 0, '/b': 5000, '/c': 10_000, '/d': 15_000, '/e': 20_000 });
  const saved = takePhotos(now, { [`${VogDownloaderManager.getSaveDir()}/a.jpg`]: 0 });
  gallery.medias = [...saved, ...old];
  const published = await openMomentModel(family);
  await published.addMomentList([buildMoment(family, '1', [buildPhoto('/b')])]);
  const drop = async (path: string) => {
    await ScanFlowModel.scanningStart(family, { persistMode: true, clear: true });
    await ScanFlowModel.insertMoment(family, buildMoment(family, path, [buildPhoto(path)]), []);
    await ScanFlowModel.clearUpload(family);
  };
  await drop('/e');
  await scan();
  expect(gallery.detected).toEqual(['/a', '/c', '/d']);
  expect(await getFinds(family)).toEqual(['/a', '/c', '/d']);
  await published.addMomentList([buildMoment(family, '3', [buildPhoto('/c')])]);
  await drop('/d');
  expect(await getFinds(family)).toEqual(['/a']);

  await ScanIncreaseManager.settleMedias(family, [buildPhoto('/a'), buildPhoto('/c')]);
  // As when a backup is stopped before it has sent anything.
  await published.deleteMomentList(published.getMomentItems());
  gallery.medias = [...takePhotos(Date.now(), { '/f': 0, '/g': 0, '/h': 0 }), ...old];
  await scanNextDay();
  expect(await getFinds(family)).toEqual(['/f', '/g', '/h', '/b', '/c']);
});

/** Without any moment: a first scan has found none. */
function addScannedFamily(scannedTo: number) {
  const family = addFamily('parent', 0);
  scanTimes.setFirstScanStartTime(family, (now - 2 * day) / 1000);
  scanTimes.setLastScanStartTime(family, scannedTo / 1000);
  return family;
}

test('what comes with an old date is found once a full scan has passed over its time', async () => {
  const family = addScannedFamily(now - 50 * day);
  const photos = { '/a': 0, '/b': 40 * day, '/c': 50 * day, '/d': 60 * day };
  gallery.medias = takePhotos(now, photos);
  await scan();
  expect(await getFinds(family)).toEqual(['/a', '/b', '/c']);
});

test('on the next iPhone what has waited is found anew, but nothing that was settled', async () => {
  device.change({ os: 'ios' });
  onTestFinished(() => device.change({ os: 'android' }));
  vi.spyOn(JuxBaseframeworkPlugin, 'getXdvid').mockResolvedValue('new');
  const family = addScannedFamily(now - 50 * day);
  preferences.set(`${family}-ScanResultPhone`, 'old');
  const names = ['published', 'left out', 'result', 'find', 'late'];
  const photos = names.map((displayName, index) => ({ displayName, dateAdded: now - index * day }));
  gallery.medias = photos.map((photo) => ({ ...photo, path: `new/${photo.displayName}` }));
  const [published, leftOut, result, find] = photos.map((photo) => [
    Object.assign(buildPhoto('/a'), photo, { localIdentifier: `old/${photo.displayName}` }),
  ]);
  const model = await openMomentModel(family);
  await model.addMomentList([buildMoment(family, '1', published ?? [])]);
  await model.settle(leftOut ?? []);
  const results = new MomentModel(family, 'scan_temp_moment_');
  await results.addMomentList([buildMoment(family, '2', result ?? [])]);
  await dailyFinds.insertMedias(family, find ?? []);

  expect(await getFinds(family)).toEqual([]);
  await scan();
  expect(await getFinds(family)).toEqual(['new/result', 'new/find', 'new/late']);
});

test('a scan without anything new has the next iPhone know what an older app has settled', async () => {
  device.change({ os: 'ios' });
  onTestFinished(() => device.change({ os: 'android' }));
  const family = addFamily();
  gallery.medias = [{ path: 'old/a', displayName: 'a', dateAdded: now }];
  const database = await (await openMomentModel(family)).loadFromDatabase();
  await database.run("INSERT INTO past_media (media_key) VALUES ('old/a')");
  await ScanIncreaseManager.check();
  const isKnownThere = async () => {
    const isKnown = await new MomentModel(family).findKnown();
    const photo = { localIdentifier: 'new/a', displayName: 'a', dateAdded: now };
    return isKnown(Object.assign(buildPhoto(''), photo));
  };
  await expect.poll(isKnownThere).toBe(true);
});

test('on another Android phone photos keep their names, and what was found is still offered', async () => {
  const phone = vi.spyOn(JuxBaseframeworkPlugin, 'getXdvid').mockResolvedValue('old');
  const family = addFamily();
  gallery.medias = takePhotos(now, { '/a': 0, '/b': 5000, '/c': 10_000 });
  await scan();
  phone.mockResolvedValue('new');
  await scanNextDay();
  expect(await getFinds(family)).toEqual(['/a', '/b', '/c']);
});

test('earlier finds are offered until a scan has ended', async () => {
  const family = addFamily();
  gallery.medias = takePhotos(now, { '/a': 0, '/b': 5000, '/c': 10_000 });
  await scan();
  gallery.medias = takePhotos(now, { '/d': 0, '/e': 5000, '/f': 10_000 });
  const offered: unknown[] = [];
  gallery.onAsk = async (method) => {
    if (method === 'detect') offered.push(await getFinds(family));
  };
  await scanNextDay();
  expect(offered).toEqual([
    ['/a', '/b', '/c'],
    ['/a', '/b', '/c'],
    ['/a', '/b', '/c'],
  ]);
  expect(await getFinds(family)).toEqual(['/d', '/e', '/f']);

  gallery.medias = [];
  vi.setSystemTime(Date.now() + day);
  await ScanIncreaseManager.check();
  expect(await getFinds(family)).toEqual([]);
});

test('the phone hears how old the children were on a photo', async () => {
  addScannedFamily(now - 500 * day);
  const kids = [KidItem.of({ bornedDate: now - 3 * 365 * day })];
  Object.assign(families[0] ?? {}, { kids });
  gallery.medias = takePhotos(now, { '/a': 365 * day });
  await scan();
  const ages = vi.mocked(JuxKpxPlugin.detectBaby).mock.lastCall?.[4];
  expect(ages).toEqual([expect.closeTo(2, 1)]);
});

test('photos are not to blame if the phone can see none', async () => {
  const family = addFamily();
  const photos = takePhotos(now, { '/a': 0, '/b': 5000, '/c': 10_000, '/d': 15_000 });
  gallery.medias = photos.slice(1);
  await scan();
  gallery.medias = photos.map((photo) => ({ ...photo, isChild: null }));
  await scanNextDay();
  await scanNextDay();
  expect(await getFinds(family)).toEqual(['/b', '/c', '/d']);
  gallery.medias = photos;
  await scanNextDay();
  expect(await getFinds(family)).toEqual(['/a', '/b', '/c', '/d']);
});

test('what one day leaves comes on the next, and what shows no child does not come again', async () => {
  const family = addFamily();
  const photos = Array.from({ length: 200 }, (_, index) => ({
    path: `/${index}`,
    dateAdded: now - index * 5000,
    // The card of one is out for a day, that of another for good.
    isChild: index === 1 || index === 2 ? null : index !== 3,
  }));
  gallery.medias = photos;
  await scan();
  const finds = await ScanIncreaseManager.getValidMedias(family);
  expect(finds).toHaveLength(147);
  await ScanIncreaseManager.settleMedias(family, finds);

  gallery.detected.length = 0;
  gallery.medias = photos.map((photo) =>
    photo.path === '/1' ? { ...photo, isChild: true } : photo,
  );
  await scanNextDay();
  expect(gallery.detected.slice(0, 3)).toEqual(['/1', '/2', '/150']);
  expect(await getFinds(family)).toHaveLength(51);
  gallery.detected.length = 0;
  await scanNextDay();
  expect(gallery.detected[1]).toBe('/150');
});

test('what one family has not answered keeps no photo from another', async () => {
  const family = addFamily();
  addFamily();
  const photos = Array.from({ length: 200 }, (_, index) => [`/${index}`, index * 5000]);
  gallery.medias = takePhotos(now, Object.fromEntries(photos));
  await scan();
  const finds = await ScanIncreaseManager.getValidMedias(family);
  expect(finds).toHaveLength(150);
  await ScanIncreaseManager.settleMedias(family, finds);
  await scanNextDay();
  expect(await getFinds(family)).toHaveLength(50);
});

test.each([
  ['who has made the family', '7', false, true],
  ['who has had it scanned', '8', true, true],
  ['nobody else', '8', false, false],
])(
  'what would take weeks is left to the full scan by %s',
  async (_, createdBy, hasScanned, isLeft) => {
    const scannedTo = now - 50 * day;
    const family = addScannedFamily(scannedTo);
    Object.assign(families[0] ?? {}, { createdBy });
    if (hasScanned) await scannedFamilies.add(family);
    gallery.medias = Array.from({ length: 1151 }, (_, index) => ({
      path: `/${index}`,
      dateAdded: now - index * 5000,
    }));
    await scan();
    const end = isLeft ? now - 150 * 5000 : scannedTo;
    expect(scanTimes.getLastScanStartTime(family)).toBe(end / 1000);
  },
);

const refuse = () => vi.mocked(PermissionHelper.hasImagePermission).mockResolvedValue(false);
const startFullScan = () => {
  scanState.isScanRunning = true;
  onTestFinished(() => {
    scanState.isScanRunning = false;
  });
};
const setLastCheck = (time: number) => set('LastScanIncreaseCheckTime', time);

test.each<[string, reason: string, (family: string) => unknown]>([
  ['a full scan runs', '已经有扫描正在执行', startFullScan],
  ['photos are refused', '没有相册权限', refuse],
  ['the last scan was today', '今天已经检查过了', () => setLastCheck(now)],
  ['the clock was put back', '今天已经检查过了', () => setLastCheck(now + 2 * day)],
  [
    'nothing is new',
    '待识别的媒体库数量为0',
    (id) => set(`${id}-LastScanIncreaseStartTime`, now + 1),
  ],
  ['the gallery is closed', '读取媒体库失败{result: denied}', () => (gallery.isDenied = true)],
  ['nobody has published', '从未发过mo', (id) => set(`${id}-RecentlyPublishNewMoTime`, 0)],
  [
    'the first scan was today',
    '当天已经触发了首次扫描',
    (id) => scanTimes.setFirstScanStartTime(id, now / 1000),
  ],
])('nothing is scanned when %s', async (_, reason, prepare) => {
  gallery.medias = takePhotos(now, { '/a': 0 });
  prepare(addFamily());
  await ScanIncreaseManager.check();
  expect(increaseLog.text).toContain(reason);
  expect(increaseLog.text).toMatch(/, 提前中断\n$/);
  expect(gallery.detected).toEqual([]);
});

test.each([
  ['an interruption', () => ScanIncreaseManager.interrupt()],
  ['a logout', () => zqAccountPlugin.changes.notify()],
])('%s ends the scan, which leaves nothing and may begin anew', async (_, end) => {
  const family = addFamily();
  const freeMemory = vi.spyOn(JuxKpxPlugin, 'resetMediaCache');
  gallery.medias = takePhotos(now, { '/a': 0, '/b': 5000, '/c': 10_000, '/d': 15_000 });
  gallery.onAsk = (_, path) => {
    if (path === '/c') end();
  };
  await ScanIncreaseManager.check();
  await expect.poll(() => increaseLog.text).toBe('');
  await expect.poll(() => freeMemory.mock.calls).toHaveLength(1);
  expect(gallery.detected).toEqual(['/a', '/b', '/c']);
  expect(get('LastScanIncreaseCheckTime')).toBeUndefined();
  gallery.onAsk = () => {};
  await scan();
  expect(onResult).toHaveBeenCalledOnce();
  expect(await getFinds(family)).toEqual(['/a', '/b', '/c', '/d']);
});

test('a scan ends with its time, and keeps what it has found', async () => {
  const family = addFamily();
  vi.mocked(juxCmsPlugin.getParamConfig).mockResolvedValue('1');
  gallery.medias = takePhotos(now, { '/a': 0, '/b': 1, '/c': 2, '/d': 3, '/e': 4 });
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  gallery.onAsk = (method) => {
    if (method === 'detect') vi.setSystemTime(Date.now() + 1100);
  };
  await scan();
  expect(await getFinds(family)).toEqual(['/a', '/b', '/c', '/d']);
  await expect.poll(() => track.mock.lastCall?.[1]?.donereason).toBe('minute');
});

test('a scan goes on after the phone has stopped the app for an hour', async () => {
  const family = addFamily();
  gallery.medias = takePhotos(now, { '/a': 0, '/b': 60_000, '/c': 120_000 });
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  gallery.onAsk = (method, path) => {
    if (method === 'detect' && path === '/a') vi.setSystemTime(Date.now() + 3_600_000);
  };
  await scan();
  expect(await getFinds(family)).toEqual(['/a', '/b', '/c']);
});

test('developers see when all has happened, and can make it a day older', async () => {
  addFamily('friend');
  const family = addFamily('parent', 0);
  const head = `--------------\n家庭id=${family}\n角色=mama\n`;
  expect(await getScanIncreaseInfo()).toBe(
    `上次触发增量扫描时间: \n----1970-01-01 08:00:00.000\n${head}未发过mo\n`,
  );
  const time = Date.UTC(2026, 0, 2, 1, 2, 3, 4);
  set('LastScanIncreaseCheckTime', time);
  set(`${family}-LastScanIncreaseStartTime`, 5);
  set(`${family}-RecentlyPublishNewMoTime`, time);
  scanTimes.setFirstScanStartTime(family, time / 1000);
  await decreaseScanInfoDay();
  const yesterday = '2026-01-01 09:02:03.004';
  expect(await getScanIncreaseInfo()).toBe(
    `上次触发增量扫描时间: \n----${yesterday}\n${head}首次正常扫描时间: \n----${yesterday}\n最近发mo时间: \n----${yesterday}\n`,
  );
});
