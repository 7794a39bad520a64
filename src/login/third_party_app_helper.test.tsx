import { afterEach, expect, test } from 'vitest';
import { page as screen } from 'vitest/browser';
import { device } from '../platform/device';
import { connectTestHost } from '../platform/test_host';
import { ThirdPartyAppHelper } from '../shell/utils/third_party_app_helper';
import { showTestPage } from '../toolkit/navigator/show_test_page';
import { LoginIndexPage } from './welcome/login_index_page';

afterEach(() => device.change({ os: 'android' }));

test('an iPhone without WeChat is asked until it knows, and offers no login by it', async () => {
  const answers = [null, false, true];
  const phone = connectTestHost();
  phone.handle('zq.flarn.io/userTrack', () => null);
  phone.handle('jux_share_plugin', () => answers.shift());
  device.change({ os: 'ios' });
  for (const left of [2, 1, 1]) {
    expect(await ThirdPartyAppHelper.checkWeChatInstalled()).toBe(false);
    expect(answers).toHaveLength(left);
  }
  await showTestPage(() => <LoginIndexPage />);
  await expect.element(screen.getByRole('button', { name: '手机号登录' })).toBeVisible();
  await expect.element(screen.getByRole('button', { name: '微信登录' })).not.toBeInTheDocument();
});
