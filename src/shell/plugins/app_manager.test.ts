import { afterEach, expect, test } from 'vitest';
import { device } from '../../platform/device';
import { connectTestHost } from '../../platform/test_host';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import { appManager } from './app_manager';

afterEach(() => device.change({ os: 'android' }));

test('back on the first page sends an Android app to the background', async () => {
  const phone = connectTestHost();
  const calls: string[] = [];
  const stop = phone.handle('zq.flarn.io/app_manager', (method) => void calls.push(method));
  const home = appNavigator.openContainer({ id: '1', name: 'home' }, { view: () => null });

  const page = appNavigator.push({ name: '/page', view: () => null });
  expect(await appManager.moveAppToBackground(page)).toBe(true);
  page.close();
  device.change({ os: 'ios' });
  expect(await appManager.moveAppToBackground(home)).toBe(true);
  expect(calls).toEqual([]);

  device.change({ os: 'android' });
  expect(await appManager.moveAppToBackground(home)).toBe(false);
  expect(calls).toEqual(['moveToBackground']);

  stop();
  expect(await appManager.moveAppToBackground(home)).toBe(true);
});
