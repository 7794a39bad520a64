/*
 * Runs the share plugin against a test host that stands in for the phone. The first test follows a
 * link from the caller to the host's method for each platform and the answer back to `fun`. The
 * second sets the answer of the host against the kind of device.
 */
import { afterEach, expect, test } from 'vitest';
import { device } from '../../platform/device';
import { ShareContentType, ShareScene, ZQSharedType } from '../../platform/host_api/share_channel';
import { connectTestHost } from '../../platform/test_host';
import { juxSharePlugin } from './jux_share_plugin';

const link = {
  contentType: ShareContentType.WEB_PAGE,
  title: '禾苗册',
  content: '来看看宝贝',
  shareUrl: 'https://album.example/i/1',
  pageUrl: 'https://album.example/i/1',
  scene: ShareScene.WECHAT_TIMELINE,
};

// The device is shared by the tests here, and one of them turns it into an iPhone.
afterEach(() => device.change({ os: 'android' }));

// Without a picture the host gets an empty text. The bytes 0x89, 0x50 and 0xff are 24 bits, which
// Base64 cuts into 34, 21, 3 and 63, so "iVD/".
test.each([
  { platform: 'WECHAT', method: 'shareToWechat', thumbData: undefined, text: '' },
  {
    platform: 'QQ',
    method: 'shareToQQ',
    thumbData: new Uint8Array([0x89, 0x50, 0xff]),
    text: 'iVD/',
  },
] as const)('$platform gets the link, and the caller hears how it went', async (share) => {
  const phone = connectTestHost();
  const calls: unknown[] = [];
  phone.handle('jux_share_plugin', async (method, args) => {
    const { callbackId, data } = args as { callbackId: number; data: unknown };
    calls.push([method, data]);
    // Both answers carry the same id and come before the handler has returned, so the callback has
    // to be registered before the request goes out. It returns false on the first answer, which is
    // why the second isn't heard.
    for (const result of [true, false]) {
      await phone.call('jux_share_plugin', 'onInvokeCallback', { callbackId, data: { result } });
    }
  });
  const heard: unknown[] = [];

  await juxSharePlugin.shareToThirdPlatform(
    share.platform,
    { ...link, thumbData: share.thumbData },
    { fun: (answer) => heard.push(answer) },
  );

  expect(calls).toEqual([[share.method, { ...link, imageData: '', thumbData: share.text }]]);
  expect(heard).toEqual([{ result: true }]);
});

test('only an iPhone is asked whether a client can be shared to', async () => {
  const phone = connectTestHost();
  // The host says no, so a yes on Android can only come from the plugin itself.
  phone.handle('jux_share_plugin', () => false);

  expect(await juxSharePlugin.isSupport(ZQSharedType.WeChat)).toBe(true);
  device.change({ os: 'ios' });
  expect(await juxSharePlugin.isSupport(ZQSharedType.WeChat)).toBe(false);
});
