import { expect, test, vi } from 'vitest';
import { connectTestHost } from '../../platform/test_host';
import { shareToWeixin } from './share_to_weixin';

test('a link that comes late is not laid over the one that the user is sending', async () => {
  vi.spyOn(console, 'info').mockImplementation(() => {});
  const phone = connectTestHost();
  const urls: unknown[] = [];
  phone.handle('jux_share_plugin', (_method, args) => {
    const { callbackId, data } = args as { callbackId: number; data: { shareUrl: string } };
    urls.push(data.shareUrl);
    void phone.call('jux_share_plugin', 'onInvokeCallback', { callbackId, data: { result: true } });
  });
  const share = (url: string) => shareToWeixin(url, { title: '', content: '' });
  expect(await Promise.all([share('1'), share('2')])).toEqual([true, true]);
  await share('3');
  expect(urls).toEqual(['1', '3']);
});
