/*
 * Plays short sequences of named steps against the one shared UploadSwitchConfig and checks two
 * things: the codes its listeners hear, in order, and whether families a and b may upload at the
 * end. The steps act through the same network, lifecycle and settings objects that the config
 * subscribes to. As that single instance outlives each test, the cleanup has to walk it back to an
 * idle state on wifi.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { FamilyData } from '../../family/family_item';
import { FamilyModel } from '../../family/family_model';
import { device } from '../../platform/device';
import { lifecycle } from '../../platform/lifecycle';
import { network } from '../../platform/network';
import { preferences } from '../../platform/preferences';
import { connectTestHost } from '../../platform/test_host';
import { SettingsManager } from './settings_manager';
import { UploadSwitchConfig } from './upload_switch_config';

/** What has been told: the code, and for which family if not for all. */
let heard: string[] = [];
let stop = () => {};

/**
 * Only family b is ever forced, so a shows what happens to a family without that permission.
 */
const steps = {
  wifi: () => network.change('wifi'),
  mobile: () => network.change('mobile'),
  offline: () => network.change('none'),
  allow: () => SettingsManager.enableMobileNetworkUploadPic(true),
  forbid: () => SettingsManager.enableMobileNetworkUploadPic(false),
  force: () => UploadSwitchConfig.enableForceMobileState('b'),
  endForce: () => UploadSwitchConfig.disableForceMobileState('b'),
  scan: () => UploadSwitchConfig.scanDetectStart(),
  endScan: () => UploadSwitchConfig.scanDetectEnd(),
  insert: () => UploadSwitchConfig.beginInsertMoment(),
  endInsert: () => UploadSwitchConfig.sumitMoment(),
  leave: () => lifecycle.change('paused'),
  comeBack: () => lifecycle.change('resumed'),
  start: () => UploadSwitchConfig.appStart(),
};

type Step = keyof typeof steps;

beforeEach(() => {
  const families = FamilyData.fromJson({ data: [{ family_id: 'a' }, { family_id: 'b' }] });
  vi.spyOn(FamilyModel, 'lastFamilies', 'get').mockReturnValue(families);
  heard = [];
  // A code for all families is kept bare, as "4", and one for a single family with its id, as
  // "3a".
  stop = UploadSwitchConfig.subscribe(({ code, familyId = '' }) => heard.push(code + familyId));
});

// Unsubscribing comes first so that the steps back are not recorded. Android is set before
// "comeBack", which on an iPhone would call the plugin.
afterEach(() => {
  stop();
  device.change({ os: 'android' });
  for (const step of ['endScan', 'endInsert', 'comeBack', 'wifi'] as const) steps[step]();
});

// Each row holds the steps, the codes heard and the final answers for a and b. With "force",
// "offline", "mobile" the first step is silent on wifi, the second tells 4 to all, and the third
// resumes from no network, so a hears 3 and b hears 0. Coming straight from wifi, b hears nothing,
// because its uploads simply go on.
test.each<[Step[], string[], boolean[]]>([
  [['start'], ['0'], [true, true]],
  [
    ['offline', 'start'],
    ['4', '4'],
    [false, false],
  ],
  [
    ['offline', 'wifi'],
    ['4', '0'],
    [true, true],
  ],
  [['mobile'], ['3a', '3b'], [false, false]],
  [['force', 'mobile'], ['3a'], [false, true]],
  [
    ['mobile', 'force', 'endForce'],
    ['3a', '3b', '0b', '3b'],
    [false, false],
  ],
  [
    ['force', 'offline', 'mobile'],
    ['4', '3a', '0b'],
    [false, true],
  ],
  [
    ['mobile', 'allow', 'forbid'],
    ['3a', '3b', '0', '3a', '3b'],
    [false, false],
  ],
  [['allow', 'mobile', 'force'], ['0'], [true, true]],
  [
    ['leave', 'scan', 'comeBack', 'endScan'],
    ['6', '5', '0'],
    [true, true],
  ],
  [
    ['insert', 'scan', 'endInsert'],
    ['7', '5'],
    [false, false],
  ],
  [['scan', 'mobile', 'forbid', 'wifi'], ['5'], [false, false]],
  // The reason that is shown stays true.
  [
    ['insert', 'scan', 'endScan'],
    ['7', '5', '7'],
    [false, false],
  ],
  [
    ['scan', 'offline', 'endScan', 'leave', 'wifi'],
    ['5', '4', '6'],
    [false, false],
  ],
])('%j tells %j', (taken, codes, enabled) => {
  for (const step of taken) steps[step]();
  expect(heard).toEqual(codes);
  const mayRun = (familyId: string) => UploadSwitchConfig.uploadSwitchFamilyEnable(familyId);
  expect(['a', 'b'].map(mayRun)).toEqual(enabled);
});

// The stored text "yes" must not pass for the boolean true, neither in the setting for all
// families nor in the one for b alone.
test.each(['mobileNetworkUploadPic', 'forceMobileState_b'])('only a yes in %s counts', (key) => {
  preferences.set(key, 'yes');
  steps.mobile();
  expect(UploadSwitchConfig.uploadSwitchFamilyEnable('b')).toBe(false);
});

test('an iPhone goes on behind other apps, with one file at a time', async () => {
  const asked: unknown[] = [];
  connectTestHost().handle('jux_qiv_plugin', (...call) => {
    asked.push(call);
    return null;
  });
  device.change({ os: 'ios' });
  steps.leave();
  steps.comeBack();
  // Leaving tells nothing here, while coming back resumes and tells 0.
  expect(heard).toEqual(['0']);
  const widths = [1, 3].map((maxCount) => ['setupRealTimeConifg', { maxCount }]);
  // The calls to the host arrive later than the codes, so they are polled for.
  await expect.poll(() => asked).toEqual(widths);
});
