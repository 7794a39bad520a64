/*
 * Runs the confirm page in a browser against the real ScanFlowModel, with uploads mocked. openPage
 * fills a family's finds, opens the page above another one and returns a function that reads what
 * still waits, so each test can compare the screen with the stored finds.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { FamilyItem } from '../../family/family_item';
import { MomentManager } from '../../moments/engine/moment_manager';
import { MomentModel } from '../../moments/stores/moment_model';
import { buildMoment, buildPhoto } from '../../moments/stores/test_moments';
import { takeErrors } from '../../platform/test_errors';
import { ScanFlowModel } from '../../scan/engine/scan_flow_model';
import { TestGallery } from '../../scan/engine/test_gallery';
import { appRouter } from '../../shell/router/router';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import { showTestPage } from '../../toolkit/navigator/show_test_page';
import { Toast } from '../../ui/toast/toast';
import { AppHook } from '../app_hook';

// The routes must be defined before openPage pushes the page by its address.
new AppHook().onConfigureRoutes(appRouter);

beforeEach(() => {
  vi.spyOn(console, 'info').mockReturnValue();
  new TestGallery();
});

/**
 * A locator searches anew whenever it is used, so the tests can share this one though the marks
 * change.
 */
const marks = screen.getByRole('button', { name: '删除' });
const press = (name: string) => screen.getByRole('button', { name }).click();
const isOpen = () => appNavigator.top?.name?.startsWith('/flarn/scanConfirmPage') ?? false;

/** Opens the page with moments of so many photos. Gives what still waits. */
async function openPage(...counts: number[]) {
  // A fresh id keeps the finds of one test out of the next.
  const familyId = crypto.randomUUID();
  await ScanFlowModel.scanningStart(familyId, { persistMode: true, clear: true });
  for (const [index, count] of counts.entries()) {
    // A path holds the moment's index and the photo's place: openPage(4, 1) gives /00 to /03 and
    // then /10.
    const photos = Array.from({ length: count }, (_, place) => buildPhoto(`/${index}${place}`));
    await ScanFlowModel.insertMoment(familyId, buildMoment(familyId, `${index}`, photos), []);
  }
  await showTestPage(() => 'Album');
  const familyItem = JSON.stringify(FamilyItem.of({ familyId }));
  appRouter.pushWithParams('/flarn/scanConfirmPage', { familyItem });
  // Waits until each photo has its mark, so that no test taps before the finds are drawn.
  await expect.element(marks).toHaveLength(counts.reduce((sum, count) => sum + count));
  return async () => {
    const moments = await ScanFlowModel.getMomentItems(familyId);
    return moments.map(({ medias }) => medias.map(({ path }) => path));
  };
}

test('the backup gets what the user has left, also after it has failed', async () => {
  const getWaiting = await openPage(4, 1);
  // Only /00 goes: the second click comes too soon and too near to count for the photo that moved
  // up, so 5 marks become 4.
  await marks.first().dblClick();
  await expect.element(marks).toHaveLength(4);
  // The last mark belongs to /10, the only photo of its moment, so that moment disappears as a
  // whole.
  await marks.last().click();
  await expect.element(marks).toHaveLength(3);
  const left = [['/01', '/02', '/03']];
  expect(await getWaiting()).toEqual(left);

  const say = vi.spyOn(Toast, 'show').mockReturnValue();
  const upload = vi.spyOn(MomentManager, 'addMomentList');
  // The first try is refused and the second one throws. Both must show the toast and leave the
  // page open.
  upload.mockResolvedValueOnce(false).mockRejectedValueOnce(new Error('No room'));
  for (const count of [1, 2]) {
    await press('开始备份');
    await expect.poll(() => say.mock.calls).toHaveLength(count);
    expect(isOpen()).toBe(true);
  }
  // Just the thrown error is reported; a plain false is not.
  expect(takeErrors()).toMatchObject([{ message: 'No room' }]);
  expect(await getWaiting()).toEqual(left);

  upload.mockResolvedValueOnce(true);
  await press('开始备份');
  await expect.poll(isOpen).toBe(false);
  expect(await getWaiting()).toEqual([]);
});

// The number says how many of the two moments still wait after the choice.
test.each([
  ['暂时收起，晚些再看', 2],
  ['都不满意，全部丢弃', 0],
])('whoever leaves is asked about the finds: %s', async (choice, count) => {
  const getWaiting = await openPage(1, 1);
  // Going back meets the page's guard, which opens the dialog, and 取消 keeps the page. The header's
  // button then leads to the same question.
  await appNavigator.back();
  await press('取消');
  await expect.poll(isOpen).toBe(true);
  await press('返回');
  await press(choice);
  await expect.poll(isOpen).toBe(false);
  expect(await getWaiting()).toHaveLength(count);
});

test('a photo leaves the page and the backup though the phone can no longer store that', async () => {
  const getWaiting = await openPage(2);
  // Storing the deletion fails once. The photo must be gone from the finds all the same, and the
  // error must be reported.
  vi.spyOn(MomentModel.prototype, 'updateMomentList').mockRejectedValueOnce(new Error('No room'));
  await marks.first().click();
  await expect.element(marks).toHaveLength(1);
  expect(await getWaiting()).toEqual([['/01']]);
  expect(takeErrors()).toMatchObject([{ message: 'No room' }]);
});

test('the page closes with the last photo', async () => {
  const getWaiting = await openPage(1);
  // With nothing left to decide about, the page closes without the dialog.
  await marks.click();
  await expect.poll(isOpen).toBe(false);
  expect(await getWaiting()).toEqual([]);
});
