/*
 * Plays through when a second link may go to WeChat: not while one is being sent, but again after
 * its answer or after the user is back. The test host only notes the callback ids, so the test
 * decides when each answer comes.
 */
import { expect, test, vi } from 'vitest';
import { lifecycle } from '../../platform/lifecycle';
import { connectTestHost } from '../../platform/test_host';
import { shareToWeixin } from './share_to_weixin';

test('a link that comes late is not laid over the one that the user is sending', async () => {
  vi.spyOn(console, 'info').mockImplementation(() => {});
  const phone = connectTestHost();
  /** The ids of the calls, by their links. */
  const calls: Record<string, number> = {};
  phone.handle('jux_share_plugin', (_method, args) => {
    const { callbackId, data } = args as { callbackId: number; data: { shareUrl: string } };
    calls[data.shareUrl] = callbackId;
  });
  const share = (url: string) => shareToWeixin(url, { title: '', content: '' });
  const answer = async (url: string) => {
    await expect.poll(() => calls).toHaveProperty(url);
    const result = { callbackId: calls[url], data: { result: true } };
    await phone.call('jux_share_plugin', 'onInvokeCallback', result);
  };

  // The second call finds the first one under way and completes with false without asking the
  // host.
  const both = Promise.all([share('a'), share('b')]);
  await answer('a');
  expect(await both).toEqual([true, false]);

  // The user is back before the answer, and sends another one.
  const early = share('c');
  lifecycle.change('paused');
  lifecycle.change('resumed');
  const next = share('d');
  // This late answer belongs to "c", while "d" is now being sent. It must not free the way, so "e"
  // is still refused.
  await answer('c');
  await early;
  void share('e');
  await answer('d');
  expect(await next).toBe(true);
  // Neither "b" nor "e" has reached the host.
  expect(Object.keys(calls)).toEqual(['a', 'c', 'd']);
});
