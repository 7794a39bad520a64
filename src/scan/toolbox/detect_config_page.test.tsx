/*
 * Renders the settings page in a browser and works it by its visible labels, with families,
 * folders and the permission request replaced. The tests look both at what the page shows and at
 * `DetectConfig`, which the page changes directly.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { FamilyData, FamilyItem } from '../../family/family_item';
import { FamilyModel } from '../../family/family_model';
import { folders } from '../../platform/folders';
import { appRouter } from '../../shell/router/router';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import { showTestPage } from '../../toolkit/navigator/show_test_page';
import { PermissionHelper } from '../../ui/permission_helper/permission_helper';
import { Toast } from '../../ui/toast/toast';
import { DetectConfig } from '../detect_config';
import { ScanDetectManager } from '../engine/scan_detect_manager';
import { TestGallery } from '../engine/test_gallery';
import { DetectConfigPage } from './detect_config_page';

let families: FamilyItem[];

beforeEach(async () => {
  // Keeps the console quiet.
  vi.spyOn(console, 'info').mockReturnValue();
  new TestGallery();
  families = [];
  // `families` is read at each call, so a test can still change the list after the page has been
  // shown.
  vi.spyOn(FamilyModel, 'getFamilies').mockImplementation(async () =>
    FamilyData.of({ data: families }),
  );
  // The stub doesn't call back, so the permission question stays open and the page stays up until
  // a test answers it.
  vi.spyOn(PermissionHelper, 'requestImagePermissionWithDialog').mockReturnValue();
  await showTestPage(() => <DetectConfigPage />);
});

const press = (name: string) => screen.getByRole('button', { name, exact: true }).click();

test('a test scan is for the own family, if the user has one that may be scanned', async () => {
  const start = vi.spyOn(ScanDetectManager, 'startScanDetect').mockResolvedValue();
  const open = vi.spyOn(appRouter, 'pushWithParams').mockReturnValue();
  const toast = vi.spyOn(Toast, 'show').mockReturnValue();
  // A family of this type may not be scanned, so the page must act as if there were none.
  families = [FamilyItem.of({ familyId: '1', groupType: 'friend' })];
  await press('开始扫描');
  await expect.poll(() => toast.mock.calls).toEqual([['没有家庭，无法扫描']]);
  // The toast ends the attempt before test mode is switched on.
  expect(DetectConfig.testMode).toBe(false);

  const own = FamilyItem.of({ familyId: '3', groupType: 'parent' });
  // The user's own family comes second on purpose: taking simply the first would start the scan
  // for family 2.
  families.push(FamilyItem.of({ familyId: '2', groupType: 'grand_parent' }), own);
  vi.spyOn(FamilyModel, 'getMyCreatedFamily').mockResolvedValue(own);
  await press('开始扫描');
  await expect
    .poll(() => open.mock.calls)
    .toEqual([['/flarn/scanDetectPage', { exitType: 'manual' }]]);
  expect(start).toHaveBeenCalledExactlyOnceWith(own);
  expect(DetectConfig.testMode).toBe(true);
});

test('a folder is chosen out of the phone, which may show its files too', async () => {
  // The root has a hidden folder and a file, which the picker leaves out at first. Other paths
  // hold just `Camera`.
  vi.spyOn(folders, 'list').mockImplementation(async (path) =>
    path === '/storage/emulated/0'
      ? { folders: ['.hidden', 'DCIM'], files: ['a.jpg'] }
      : { folders: ['Camera'], files: [] },
  );
  await press('指定文件夹');
  await expect.element(screen.getByText('DCIM')).toBeVisible();
  expect(screen.getByText('.hidden').query()).toBeNull();
  expect(screen.getByText('a.jpg').query()).toBeNull();
  await press('DCIM');
  // Opening DCIM lists its folders, and this button then chooses one. The result is the full path,
  // not the name alone.
  await press('选择 Camera');
  await expect.element(screen.getByText('/storage/emulated/0/DCIM/Camera')).toBeVisible();
  expect(DetectConfig.customDetectPath).toBe('/storage/emulated/0/DCIM/Camera');

  // The switch counts from the next opening of the picker, so the same button is pressed again.
  await screen.getByRole('switch', { name: '显示所有文件' }).click();
  await press('指定文件夹');
  await expect.element(screen.getByText('.hidden')).toBeVisible();
  await expect.element(screen.getByText('a.jpg')).toBeVisible();
});

test('what is typed and switched holds at once, and a refusal closes the page', async () => {
  const input = screen.getByRole('textbox', { name: '最大扫描数: 9999' });
  // The letter is dropped, and the label and the config both follow without a button to save.
  await input.fill('12a');
  await expect.element(screen.getByText('最大扫描数: 12')).toBeVisible();
  expect(DetectConfig.maxLoadCount).toBe(12);
  // The third click takes back the first, which leaves the boy's value alone in the list.
  for (const name of ['女宝', '男宝', '女宝']) await screen.getByRole('checkbox', { name }).click();
  expect(DetectConfig.babyGender).toEqual([1]);

  // A second page on top of the first makes the closing visible, as one layer must stay open.
  appNavigator.push({ view: () => <DetectConfigPage /> });
  const ask = vi.mocked(PermissionHelper.requestImagePermissionWithDialog);
  // One request comes from the page of `beforeEach`, the other from the page just pushed.
  await expect.poll(() => ask.mock.calls).toHaveLength(2);
  // Answers the later request with a refusal, which must close the page that asked.
  ask.mock.lastCall?.[0](false);
  await expect.poll(() => appNavigator.layers.filter(({ isOpen }) => isOpen)).toHaveLength(1);
});
