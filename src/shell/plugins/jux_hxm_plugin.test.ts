import { expect, test } from 'vitest';
import { takeErrors } from '../../platform/test_errors';
import { connectTestHost } from '../../platform/test_host';
import type { HxmMessage } from './hxm_message';
import { juxHxmPlugin } from './jux_hxm_plugin';

const message = { channelId: 'vog_im', pushId: '1', data: '{}', isSorted: false, seq: 3 };

test('a message reaches every receiver of its channel, the oldest first', async () => {
  const phone = connectTestHost();
  const calls: unknown[] = [];
  phone.handle('jux_hxm_plugin', (method, args) => void calls.push([method, args]));
  const heard: string[] = [];
  const failure = new Error('broken receiver');
  juxHxmPlugin.addReceiver('vog_im', () => {
    throw failure;
  });
  const receiver = (received: HxmMessage) => heard.push(`${received}`);
  juxHxmPlugin.addReceiver('vog_im', receiver);
  juxHxmPlugin.addReceiver('vog_notice', () => heard.push('notice'));

  await phone.call('jux_hxm_plugin', 'onHxmMessageReceive', message);
  for (const args of [{ ...message, channelId: 'other' }, { data: '{}' }, null]) {
    await phone.call('jux_hxm_plugin', 'onHxmMessageReceive', args);
  }

  expect(calls).toEqual([
    ['addReceiver', { channelId: 'vog_im' }],
    ['addReceiver', { channelId: 'vog_im' }],
    ['addReceiver', { channelId: 'vog_notice' }],
  ]);
  expect(heard).toEqual([
    'HxmMessage{channelId: vog_im, pushId: 1, appId: null, data: {}, isSorted: false, seq: 3}',
  ]);
  expect(takeErrors()).toEqual([failure]);
});

test('a listener hears each state once, however often it was added', async () => {
  const phone = connectTestHost();
  phone.handle('jux_hxm_plugin', (method) => (method === 'getNUbixState' ? 2 : null));
  const heard: number[] = [];
  const listener = (state: number) => heard.push(state);
  juxHxmPlugin.addNUbixStateListener(listener);
  juxHxmPlugin.addNUbixStateListener(listener);

  await phone.call('jux_hxm_plugin', 'onNubixStateChange', { state: 5 });
  await phone.call('jux_hxm_plugin', 'onNubixStateChange');

  expect(heard).toEqual([5]);
  expect(await juxHxmPlugin.nubixState).toBe(2);
});

test.each([
  { confirmed: 'before the answer', isOnline: true },
  { confirmed: 'after the answer', isOnline: false },
])('a user confirmed $confirmed counts as online: $isOnline', async ({ confirmed, isOnline }) => {
  const phone = connectTestHost();
  let late = Promise.resolve<unknown>(null);
  phone.handle('jux_hxm_plugin', async (_, args) => {
    const { callbackId, data } = args as { callbackId: number; data: unknown };
    expect(data).toEqual({ channelId: 'vog_im', bizId: 'vog', userId: '7', disableSync: false });
    const confirm = () =>
      phone.call('jux_hxm_plugin', 'onInvokeCallback', { callbackId, data: { result: true } });
    if (confirmed === 'before the answer') await confirm();
    else late = new Promise((resolve) => setTimeout(() => resolve(confirm())));
  });

  expect(await juxHxmPlugin.online('vog_im', 'vog', '7', false)).toBe(isOnline);
  await late;
});
