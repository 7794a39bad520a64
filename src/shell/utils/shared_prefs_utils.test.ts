/*
 * Switches the account that the host reports and checks which stored values can be seen. Reading
 * `preferences` directly shows the keys that are really used.
 */
import { expect, test, vi } from 'vitest';
import { preferences } from '../../platform/preferences';
import { connectTestHost } from '../../platform/test_host';
import { SharedPrefsUtils } from './shared_prefs_utils';

test('each account has its own values, and all others share theirs', async () => {
  const print = vi.spyOn(console, 'info').mockImplementation(() => {});
  const phone = connectTestHost();
  let account: unknown = null;
  phone.handle('zq_account_plugin', () => account);

  await SharedPrefsUtils.setBool('shown', true);
  // Without an account the lookup fails, is printed once and leaves an empty id, hence the key
  // "-shown".
  expect(print).toHaveBeenCalledOnce();
  expect(preferences.getBool('-shown')).toBe(true);

  account = { uid: '7' };
  expect(await SharedPrefsUtils.getBool('shown')).toBe(false);
  expect(await SharedPrefsUtils.getInt('time', { defaultValue: -1 })).toBe(-1);
  await SharedPrefsUtils.setInt('time', 0);
  await SharedPrefsUtils.setString('FamilyData', '[]');
  // A stored 0 is a value and wins over the default.
  expect(await SharedPrefsUtils.getInt('time', { defaultValue: -1 })).toBe(0);
  expect(preferences.getString('7-FamilyData')).toBe('[]');

  phone.handle('zq_account_plugin', () => {
    throw new Error('No account component');
  });
  // A failing host leads back to the shared place, where `shown` was set first.
  expect(await SharedPrefsUtils.getBool('shown')).toBe(true);
  expect(await SharedPrefsUtils.getString('FamilyData')).toBe('');
});
