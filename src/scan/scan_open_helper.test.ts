import { beforeEach, expect, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { FamilyItem, KidItem } from '../family/family_item';
import { FamilyModel } from '../family/family_model';
import { MomentControllerManager } from '../moments/cards/moment_controller_manager';
import { FeedItem } from '../moments/feed_item';
import { buildMoment, buildPhoto } from '../moments/stores/test_moments';
import { appRouter } from '../shell/router/router';
import { showTestPage } from '../toolkit/navigator/show_test_page';
import { PermissionHelper } from '../ui/permission_helper/permission_helper';
import { ScanDetectManager } from './engine/scan_detect_manager';
import { ScanFlowModel } from './engine/scan_flow_model';
import { scanState } from './engine/scan_state';
import { scanTimes } from './engine/scan_times';
import { TestGallery } from './engine/test_gallery';
import { ScanOpenHelper } from './scan_open_helper';

let gallery: TestGallery;
/** What was opened or started, in its order. */
let calls: string[];

beforeEach(() => {
  vi.spyOn(console, 'info').mockReturnValue();
  gallery = new TestGallery();
  calls = [];
  vi.spyOn(appRouter, 'push').mockImplementation((url) => {
    const { path, params } = appRouter.parseRoute(url);
    delete params.familyItem;
    calls.push([path, ...Object.entries(params).map((entry) => entry.join('='))].join(' '));
  });
  vi.spyOn(ScanDetectManager, 'startScanDetect').mockImplementation(async () => {
    await null;
    calls.push('scan');
  });
  return () => {
    scanState.isScanRunning = false;
  };
});

const createFamily = (groupType = 'parent') =>
  FamilyItem.of({ familyId: crypto.randomUUID(), groupType, createdBy: '7' });

/** Two photos wait for the user. */
async function createWaiting(groupType?: string) {
  const family = createFamily(groupType);
  const { familyId = '' } = family;
  const moment = buildMoment(familyId, '1', [buildPhoto('/a'), buildPhoto('/b')]);
  await ScanFlowModel.scanningStart(familyId, { persistMode: true, clear: true });
  await ScanFlowModel.insertMoment(familyId, moment, []);
  return family;
}

const queue = '/flarn/uploadQueuePage';
const confirm = '/flarn/scanConfirmPage';

test('a scan runs before its page opens, and none runs while finds wait for the user', async () => {
  await ScanOpenHelper.startScan(createFamily());
  await ScanOpenHelper.startScan(createFamily(), { openUploadPage: false });
  await ScanOpenHelper.startScan(createFamily('friend'));
  await ScanOpenHelper.startScan(await createWaiting());
  expect(calls).toEqual(['scan', queue, 'scan', queue, `${confirm} entry= scanCount=2`]);
});

test('the page of a family is that of its finds, if there are any', async () => {
  const family = await createWaiting();
  await ScanOpenHelper.openScanPage(family, { entry: 'upload' });
  scanState.isScanRunning = true;
  await ScanOpenHelper.openScanPage(family, { entry: 'upload' });
  await ScanOpenHelper.openScanPage(family, { openUploadPageIfNeed: false });
  await ScanOpenHelper.openScanPage(FamilyItem.of({ familyId: '' }));
  expect(calls).toEqual([`${confirm} entry=upload scanCount=2`, `${queue} entry=upload`]);
});

test('who is about to do something else has to confirm the finds first', async () => {
  await showTestPage(() => 'Page');
  const callback = vi.fn();
  await ScanOpenHelper.interceptScanResultPage(await createWaiting('friend'), callback);
  expect(callback).toHaveBeenCalledOnce();
  await ScanOpenHelper.interceptScanResultPage(await createWaiting(), callback, { entry: 'edit' });
  expect(callback).toHaveBeenCalledOnce();
  await screen.getByRole('button', { name: '去看看' }).click();
  await expect.poll(() => calls).toEqual([`${confirm} entry=edit scanCount=2`]);
});

test.each<
  [
    string,
    boolean,
    {
      createdBy?: string;
      firstStart?: number;
      lastStart?: number;
      birth?: number;
      cards?: number;
      photos?: number;
    },
  ]
>([
  ['has an empty timeline and no scan yet', true, {}],
  ['has cards and no scan yet', false, { cards: 1 }],
  ['was scanned back to a day before the birth', false, { lastStart: 1.6e9, birth: 1.7e12 }],
  [
    'was scanned back to a day after the birth',
    true,
    { lastStart: 1.6e9, birth: 1.5e12, cards: 1 },
  ],
  ['belongs to somebody else', false, { createdBy: '8' }],
  ['had no photos at its first scan, nor has now', false, { firstStart: 1.6e9 }],
  ['has got photos since then', true, { firstStart: 1.6e9, cards: 1, photos: 1 }],
])('a family that %s can be scanned further: %s', async (_, canScan, settings) => {
  const { createdBy = '7', firstStart, lastStart, birth, cards = 0, photos = 0 } = settings;
  const family = createFamily();
  Object.assign(family, { createdBy, kids: [KidItem.of({ bornedDate: birth })] });
  if (firstStart) scanTimes.setFirstScanStartTime(family.familyId ?? '', firstStart);
  if (lastStart) scanTimes.setLastScanStartTime(family.familyId ?? '', lastStart);
  gallery.medias = Array.from({ length: photos }, () => ({ path: '/a', dateAdded: 1 }));
  vi.spyOn(PermissionHelper, 'hasImagePermission').mockResolvedValue(true);
  vi.spyOn(FamilyModel, 'isMyCreatedFamily').mockResolvedValue(true);
  const items = Array.from({ length: cards }, () => new FeedItem());
  vi.spyOn(MomentControllerManager, 'getCacheItems').mockResolvedValue(items);
  expect(await ScanOpenHelper.canScanMore(family)).toBe(canScan);
});
