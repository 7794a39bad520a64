import { expect, test, vi } from 'vitest';
import { connectTestHost } from '../../platform/test_host';
import { Toast } from '../../ui/toast/toast';
import { updateProfile } from './update_profile';

test.each([
  [{ result: 0 }, '更新成功'],
  [{ result: 1, statusCode: 50407 }, '更新失败，太频繁'],
  [{ result: 1, statusCode: 50001 }, '更新失败，50001'],
  [{ result: 1 }, '更新失败，请检查网络情况'],
])('%o is told as "%s"', async (data, message) => {
  const phone = connectTestHost();
  phone.handle('zq_account_plugin', (method, args) => {
    if (method !== 'updateProfile') return null;
    const { callbackId } = args as { callbackId: number };
    void phone.call('zq_account_plugin', 'onInvokeCallback', { callbackId, data });
    return null;
  });
  const show = vi.spyOn(Toast, 'show').mockImplementation(() => {});
  await updateProfile({ nickName: '小米妈' }, { 50407: '太频繁' });
  expect(show).toHaveBeenCalledExactlyOnceWith(message);
});
