/*
 * Drives single scans through ScanDetectManager against a TestGallery and checks what they tell,
 * hand over and remember. A test fills the gallery and calls scan(), which returns while the scan
 * is still running, then waits for its end and reads scanState, gallery.detected, published and
 * the resume time. The mocked backup stores the moments and accepts them. Hand-overs can be
 * answered after the scan's end, so some results are polled.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { FamilyData, FamilyItem, KidItem } from '../../family/family_item';
import { FamilyModel } from '../../family/family_model';
import { VogDownloaderManager } from '../../interactions/downloads/vog_downloader_manager';
import { MomentManager } from '../../moments/engine/moment_manager';
import { openMomentModel } from '../../moments/engine/moment_stores';
import { SwitchCode } from '../../moments/queue/queue_state';
import { UploadSwitchConfig } from '../../moments/upload/upload_switch_config';
import { eventBus } from '../../shell/events/event_bus';
import { ZQAcntAccountInfo } from '../../shell/plugins/account_records';
import { zqAccountPlugin } from '../../shell/plugins/zq_account_plugin';
import { PermissionHelper } from '../../ui/permission_helper/permission_helper';
import { Toast } from '../../ui/toast/toast';
import { DetectConfig } from '../detect_config';
import { ScanIncreaseManager } from '../increase/scan_increase_manager';
import { ScanDetectStats } from '../stats/scan_detect_stats';
import { ScanDetectManager } from './scan_detect_manager';
import { ScanDetectEvent, scanDetectNotifier } from './scan_detect_notifier';
import { ScanFlowModel } from './scan_flow_model';
import { scanState } from './scan_state';
import { scanTimes } from './scan_times';
import { TestGallery, type TestMedia } from './test_gallery';

const day = 86_400_000;
/**
 * Taken once, so that photo times, the birth and the expected resume times all fit together to the
 * millisecond.
 */
const now = Date.now();
const birth = now - 100 * day;

let gallery: TestGallery;
let familyId: string;
/** The paths of each hand-over's moments. */
let published: (string | undefined)[][][];

beforeEach(() => {
  vi.spyOn(console, 'info').mockImplementation(() => {});
  for (const name of ['scanStart', 'scan1Mo', 'scanDone'] as const) {
    vi.spyOn(ScanDetectStats, name).mockResolvedValue();
  }
  vi.spyOn(MomentManager, 'statStartUpload').mockImplementation(() => {});
  // Stores before it records, so an entry in published means that the moments are in the store.
  // The answer true tells the scan that the backup has them.
  vi.spyOn(MomentManager, 'addMomentList').mockImplementation(async (_, moments) => {
    await (await openMomentModel(familyId)).addMomentList(moments);
    published.push(moments.map(({ medias }) => medias.map(({ path }) => path)));
    return true;
  });
  gallery = new TestGallery();
  familyId = crypto.randomUUID();
  published = [];
  return () => Object.assign(DetectConfig, { testMode: false, uploadMode: false });
});

/**
 * If a scan is kept from starting, this resolves too, with isScanRunning still false.
 */
async function scan({ isOwn }: { isOwn: boolean }) {
  vi.spyOn(FamilyModel, 'isMyCreatedFamily').mockResolvedValue(isOwn);
  const kids = [KidItem.of({ bornedDate: birth })];
  const family = FamilyItem.of({ familyId, kids, groupType: 'grand_parent' });
  await ScanDetectManager.startScanDetect(family);
  return family;
}

const waitForEnd = () => expect.poll(() => scanState.isScanRunning).toBe(false);
/**
 * scanTimes counts in seconds; this gives milliseconds, to compare with birth and dateAdded. It is
 * 0 while no time is noted for the family.
 */
const getResumeTime = () => scanTimes.getLastScanStartTime(familyId) * 1000;

/**
 * Newest first and a second apart, with the index as path, so ['0', '5'] names the first and the
 * sixth photo. getValues can override each value.
 */
const takePhotos = (count: number, getValues: (index: number) => Partial<TestMedia>) =>
  Array.from({ length: count }, (_, index) => ({
    path: `${index}`,
    dateAdded: now - index * 1000,
    ...getValues(index),
  }));

test('a first scan tells each step, and its moments go to the backup', async () => {
  const { ON_ITEM_DETECT_FINISH: look, ON_MOMENT_ITEM_READY: ready, ...ends } = ScanDetectEvent;
  const steps: unknown[] = [];
  const stops = [
    ...(['SDM_EVENT_START_SCAN', 'SDM_EVENT_END_SCAN'] as const).map((name) =>
      eventBus.on(name, () => steps.push(name)),
    ),
    eventBus.on('SDM_EVENT_START_DETECT', ({ path }) => steps.push(`look at ${path}`)),
    scanDetectNotifier.subscribe(({ code, data }) =>
      steps.push(code === look ? `${data.lastItem.path}: ${data.progress}%` : code),
    ),
  ];
  // Photo 1 shows no child and photo 2 is a video of 150 s: both are looked at, yet neither is
  // published. The days between them put photos 0 and 3 into separate moments.
  const photos = takePhotos(4, (index) => ({
    dateAdded: now - index * day,
    isChild: index !== 1,
    ...(index === 2 && { mediaType: 3, duration: 150_000 }),
  }));
  // Lies in the app's own save folder and is left out: progress moves in quarters although the
  // gallery holds five entries.
  const saved = { path: `${VogDownloaderManager.getSaveDir()}/a.jpg`, dateAdded: now };
  gallery.medias = [saved, ...photos];
  await scan({ isOwn: true });
  expect(UploadSwitchConfig.getSwitchCode(familyId)).toBe(SwitchCode.scanning);
  await waitForEnd();
  for (const stop of stops) stop();
  // Photo 3 completes the moment of photo 0, so the first ready follows its 100%. Nothing comes
  // after photo 3 to complete its own moment, so the run closes that one after SDM_EVENT_END_SCAN.
  expect(steps).toEqual([
    ...['SDM_EVENT_START_SCAN', ends.ON_SCAN_DETECT_START],
    ...['look at 0', '0: 25%', 'look at 1', '1: 50%', 'look at 2', '2: 75%'],
    ...['look at 3', '3: 100%', ready, 'SDM_EVENT_END_SCAN', ready],
    ends.ON_SCAN_DETECT_FINISH,
  ]);
  await expect.poll(getResumeTime).toBe(birth);
  expect(published).toEqual([[['0']], [['3']]]);
  expect(UploadSwitchConfig.getSwitchCode(familyId)).toBe(SwitchCode.running);
});

// Once photo 0 shows a baby, 1 to 4 pass without a look and 5 is looked at again. In the third
// case photo 2 lies at now - 5000, four seconds behind photo 1, so the burst ends before it.
test.each([
  ['at most four photos of a burst pass', {}, ['0', '5']],
  ['a video passes nothing on', { 1: { mediaType: 3 } }, ['0', '1', '2']],
  [
    'a pause ends the burst',
    Object.fromEntries([2, 3, 4, 5].map((i) => [i, { dateAdded: now - 3000 - i * 1000 }])),
    ['0', '2'],
  ],
  ['only babies pass on', { 0: { isChild: false } }, ['0', '1']],
] as const)('%s', async (_, special: Record<number, Partial<TestMedia>>, detected) => {
  gallery.medias = takePhotos(6, (index) => special[index] ?? {}).toSorted(
    (a, b) => b.dateAdded - a.dateAdded,
  );
  await scan({ isOwn: false });
  await waitForEnd();
  expect(gallery.detected.slice(0, detected.length)).toEqual(detected);
});

test('a first scan ends early with enough moments, and the next one goes on from there', async () => {
  gallery.medias = takePhotos(30, (index) => ({ dateAdded: now - index * day }));
  await scan({ isOwn: true });
  await waitForEnd();
  // With one photo a day, each photo completes the moment before it. At photo 17 the count is 16,
  // above the limit of 15, so the scan stops there; that photo still completes the 17th moment,
  // and the end closes the 18th.
  expect(scanState).toMatchObject({ doneReason: 'mo', progress: 100, momentCount: 18 });
  await expect.poll(getResumeTime).toBe(now - 17 * day);
  await scan({ isOwn: true });
  await waitForEnd();
  // Photos 18 to 29 give 12 moments. They wait for the user, so published stays at 18.
  expect(scanState).toMatchObject({ persistMode: true, momentCount: 12 });
  expect(published.flat()).toHaveLength(18);

  // What waits for the user keeps another scan from starting, and the daily one goes on.
  const interrupt = vi.spyOn(ScanIncreaseManager, 'interrupt');
  await scan({ isOwn: true });
  expect(scanState.isScanRunning).toBe(false);
  expect(interrupt).not.toHaveBeenCalled();
  expect(await ScanFlowModel.getMomentMediasCount(familyId)).toBe(12);
});

test('a first scan goes on after the phone has stopped the app for an hour', async () => {
  gallery.medias = takePhotos(3, (index) => ({ dateAdded: now - index * day }));
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  // An hour is far more than the 60,000 ms after which a first scan ends early. All three photos
  // are still looked at, so time in which the app stood still must not count as work.
  gallery.onAsk = (_, path) => {
    if (path === '0') vi.setSystemTime(Date.now() + 3_600_000);
  };
  await scan({ isOwn: true });
  await waitForEnd();
  expect(gallery.detected).toEqual(['0', '1', '2']);
  await expect.poll(() => published.flat()).toHaveLength(3);
});

test('a test scan looks at all, remembers nothing, and publishes only if it is told to', async () => {
  gallery.medias = takePhotos(1, () => ({}));
  DetectConfig.testMode = true;
  const results: unknown[] = [];
  for (const uploadMode of [false, true, false]) {
    DetectConfig.uploadMode = uploadMode;
    await scan({ isOwn: true });
    await waitForEnd();
    // Uploads resume only when the hand-over is done, so the counts taken next are final.
    await expect.poll(() => UploadSwitchConfig.getSwitchCode(familyId)).toBe(SwitchCode.running);
    results.push([gallery.detected.length, published.length, getResumeTime()]);
  }
  // Known photos are not skipped here, so detected grows with each scan. Only the second scan
  // publishes, and the resume time stays 0.
  expect(results).toEqual([
    [1, 0, 0],
    [2, 1, 0],
    [3, 1, 0],
  ]);
});

test.each([
  ['a logout', () => zqAccountPlugin.changes.notify()],
  [
    'the end of its family',
    () => eventBus.emit('EVENT_VOG_QUIT_FAMILY_SUCCESS', { family_id: familyId }),
  ],
  [
    'a removal from its family',
    () => {
      vi.spyOn(FamilyModel, 'lastFamilies', 'get').mockReturnValue(FamilyData.of({ data: [] }));
      FamilyModel.notify();
    },
  ],
])('%s ends the scan at once, and the next one can start', async (_, leave) => {
  const toast = vi.spyOn(Toast, 'showNative').mockImplementation(() => {});
  gallery.medias = takePhotos(2, () => ({ isChild: false }));
  // The detection never answers, so only leave() can end this scan.
  gallery.onAsk = (method) => (method === 'detect' ? new Promise(() => {}) : undefined);
  await scan({ isOwn: false });
  await expect.poll(() => scanState.detectStartDate).toBeGreaterThan(0);
  const resumeTime = getResumeTime();
  leave();
  // Checked without a wait, since the run gives up within the abort itself. It settles nothing
  // more, so the resume time stays as it was.
  expect(scanState.isScanRunning).toBe(false);
  expect(UploadSwitchConfig.getSwitchCode(familyId)).toBe(SwitchCode.running);
  expect(getResumeTime()).toBe(resumeTime);

  gallery.onAsk = () => {};
  await scan({ isOwn: false });
  await waitForEnd();
  expect(getResumeTime()).toBe(birth);
  // The abandoned run stays silent. Only the second one, which reaches its end without finding a
  // baby, shows the toast.
  expect(toast).toHaveBeenCalledOnce();
});

test("somebody else's family is scanned to the end in silence, for the user who has begun it", async () => {
  const toast = vi.spyOn(Toast, 'showNative').mockImplementation(() => {});
  vi.spyOn(PermissionHelper, 'hasImagePermission').mockResolvedValue(true);
  const account = vi.spyOn(zqAccountPlugin, 'currentAccountInfo');
  gallery.medias = takePhotos(2, () => ({ isChild: false }));
  gallery.onAsk = (method) => (method === 'detect' ? new Promise(() => {}) : undefined);
  const family = await scan({ isOwn: false });
  // Unlike startScanDetect, finishScans is given no family, so the model has to supply it.
  vi.spyOn(FamilyModel, 'getFamilies').mockResolvedValue(FamilyData.of({ data: [family] }));
  await expect.poll(getResumeTime).toBeGreaterThan(0);
  zqAccountPlugin.changes.notify();
  gallery.onAsk = () => {};

  // For another user nothing starts and the resume time stays later than the birth. For uid 7 the
  // scan goes on to the birth, but without a toast, as the user hasn't asked for this run.
  account.mockResolvedValue(ZQAcntAccountInfo.of({ uid: '8' }));
  await ScanDetectManager.finishScans();
  expect(scanState.isScanRunning).toBe(false);
  expect(getResumeTime()).toBeGreaterThan(birth);
  account.mockResolvedValue(ZQAcntAccountInfo.of({ uid: '7' }));
  await ScanDetectManager.finishScans();
  await waitForEnd();
  expect(getResumeTime()).toBe(birth);
  expect(toast).not.toHaveBeenCalled();
});
