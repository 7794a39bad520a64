import { beforeEach, expect, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import {
  FeedTopScrollEvent,
  feedTopScrollManager,
} from '../../album_state/feed_top_scroll_manager';
import { FamilyItem } from '../../family/family_item';
import { FamilyMoHelper } from '../../family/family_mo_helper';
import { FamilyModel } from '../../family/family_model';
import { buildPhoto } from '../../moments/stores/test_moments';
import { scanState } from '../../scan/engine/scan_state';
import { scanTimes } from '../../scan/engine/scan_times';
import { TestGallery } from '../../scan/engine/test_gallery';
import { ScanIncreaseManager } from '../../scan/increase/scan_increase_manager';
import { ScanOpenHelper } from '../../scan/scan_open_helper';
import { eventBus } from '../../shell/events/event_bus';
import { appRouter } from '../../shell/router/router';
import { SharedPrefsUtils } from '../../shell/utils/shared_prefs_utils';
import { PermissionHelper } from '../../ui/permission_helper/permission_helper';
import { FloatBtn } from './float_btn';
import { getStatsType } from './get_stats_type';
import { newMomentEditor } from './new_moment_editor';
import { findGuide } from './publish_guides';

const { entireExpanded, entireScaled } = FeedTopScrollEvent;
const photo = buildPhoto('/a');
photo.dateAdded = 1;

/** What was opened or started, in its order. */
let calls: string[];
/** The page with the finds. */
let editor: { isOpen: boolean };
let isGranted: boolean;
/** What the daily scan has found, by the ids of the families. */
let finds: Map<string, (typeof photo)[]>;
/** When the last moment of the families was published. */
let lastMoment: number | Promise<number>;
let ownFamilyId: string | undefined;

beforeEach(() => {
  vi.spyOn(console, 'info').mockReturnValue();
  calls = [];
  editor = { isOpen: true };
  isGranted = true;
  finds = new Map();
  lastMoment = 0;
  ownFamilyId = undefined;
  vi.spyOn(FamilyModel, 'isMyCreatedFamily').mockImplementation(async (id) => id === ownFamilyId);
  vi.spyOn(FamilyMoHelper, 'getRecentlyPublishNewMoTime').mockImplementation(
    async () => lastMoment,
  );
  vi.spyOn(ScanIncreaseManager, 'getValidMedias').mockImplementation(
    async (id) => finds.get(id) ?? [],
  );
  vi.spyOn(ScanOpenHelper, 'hasPendingScanResult').mockResolvedValue(false);
  vi.spyOn(ScanOpenHelper, 'startScan').mockImplementation(async () => void calls.push('scan'));
  vi.spyOn(appRouter, 'push').mockImplementation((url) => {
    const { path, params } = appRouter.parseRoute(url);
    calls.push(`${path} ${JSON.parse(params.family_item ?? '').family_id}`);
  });
  vi.spyOn(PermissionHelper, 'requestImagePermissionWithDialog').mockImplementation((callback) => {
    setTimeout(callback, 0, isGranted);
  });
  newMomentEditor.open = ({ selectMedias }) => {
    calls.push(`edit ${selectMedias.length}`);
    return editor;
  };
  return () => {
    newMomentEditor.open = undefined;
    scanState.isScanRunning = false;
  };
});

const createFamily = (groupType = 'grand_parent') =>
  FamilyItem.of({ familyId: crypto.randomUUID(), groupType });

const button = screen.getByRole('button', { name: '发布' });
const scanGuide = screen.getByRole('button', { name: '帮你找宝贝照片' });
const findsGuide = screen.getByRole('button', { name: '发现新照片' });

test.each<[string, string, (familyId: string) => void, string?]>([
  ['a grandparent who has joined an empty family', 'fisttime', () => {}],
  ['the same with finds', 'fisttime', (id) => finds.set(id, [photo])],
  ['an aunt', 'manual', () => {}, 'relative'],
  ['who has made the family', 'manual', (id) => (ownFamilyId = id), 'parent'],
  ['a family with moments', 'manual', () => (lastMoment = 1)],
  [
    'finds during a scan',
    'addscan',
    (id) => {
      finds.set(id, [photo]);
      scanState.isScanRunning = true;
    },
  ],
])('what is offered to %s: %s', async (_, type, prepare, groupType) => {
  const family = createFamily(groupType);
  const { familyId = '' } = family;
  prepare(familyId);
  expect(await getStatsType(family)).toBe(type);
  const isOver = await SharedPrefsUtils.getBool(`${familyId}-HasShownScanEntryTips`);
  expect(isOver).toBe(lastMoment === 1);
});

test('the scan is offered until photos are allowed for it', async () => {
  const family = createFamily();
  await render(<FloatBtn family={family} />);
  isGranted = false;
  await scanGuide.click();
  await expect.poll(() => PermissionHelper.requestImagePermissionWithDialog).toHaveBeenCalled();
  expect(scanGuide.query()).toBeNull();

  isGranted = true;
  feedTopScrollManager.notify({ code: entireExpanded });
  await scanGuide.click();
  await expect.poll(() => calls).toEqual(['scan']);
  expect(await getStatsType(family)).toBe('manual');
  await button.click();
  await expect.poll(() => calls).toEqual(['scan', `/flarn/filePickerPage ${family.familyId}`]);
});

test('a scan of an empty phone is offered again once there are photos', async () => {
  const gallery = new TestGallery();
  vi.spyOn(PermissionHelper, 'hasImagePermission').mockResolvedValue(true);
  const family = createFamily();
  lastMoment = 1;
  expect(await getStatsType(family)).toBe('manual');
  scanTimes.setFirstScanStartTime(family.familyId ?? '', 1);
  expect(await getStatsType(family)).toBe('manual');
  gallery.medias = [{ path: '/a', dateAdded: Date.now() }];
  expect(await getStatsType(family)).toBe('fisttime');
});

test('new finds are offered until the user has answered, while the header is open', async () => {
  const family = createFamily('friend');
  const { familyId = '' } = family;
  await render(<FloatBtn family={family} />);
  finds.set(familyId, [buildPhoto('/older'), photo]);
  eventBus.emit('SIM_EVENT_SCAN_INCREASE_RESULT');
  await expect.element(findsGuide).toBeVisible();
  expect(await findGuide(family)).toMatchObject({ lastMediaItem: photo });
  feedTopScrollManager.notify({ code: entireScaled });
  await expect.poll(() => findsGuide.query()).toBeNull();
  feedTopScrollManager.notify({ code: entireExpanded });
  await findsGuide.click();
  await expect.poll(() => calls).toEqual(['edit 2']);
  expect(await getStatsType(family)).toBe('manual');
  editor.isOpen = false;
  expect(await getStatsType(family)).toBe('addscan');
});

test('a double tap opens one page, and none for a family that is no longer in front', async () => {
  const [first, second] = [createFamily('friend'), createFamily('friend')];
  const { rerender } = await render(<FloatBtn family={first} />);
  const tap = () => (button.element() as HTMLElement).click();
  tap();
  tap();
  await expect.poll(() => calls).toEqual([`/flarn/filePickerPage ${first.familyId}`]);
  tap();
  await rerender(<FloatBtn family={second} />);
  tap();
  await expect.poll(() => calls).toHaveLength(2);
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(calls.slice(1)).toEqual([`/flarn/filePickerPage ${second.familyId}`]);
});

test('a slow check of one family offers nothing in the next', async () => {
  let answer = (_time: number) => {};
  lastMoment = new Promise((resolve) => {
    answer = resolve;
  });
  const { rerender } = await render(<FloatBtn family={createFamily()} />);
  await expect.poll(() => FamilyMoHelper.getRecentlyPublishNewMoTime).toHaveBeenCalled();
  lastMoment = 1;
  await rerender(<FloatBtn family={createFamily()} />);
  answer(0);
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(scanGuide.query()).toBeNull();
});
