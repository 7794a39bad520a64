/*
 * Plays the host's side of the plugin channel against the shared `messageCenter`. It records what
 * two logins send out, then pushes one message back and watches the event bus for the result. The
 * steps build on each other, since the receiver that takes the push is registered by the first
 * login.
 */
import { expect, test, vi } from 'vitest';
import { MethodChannel } from '../platform/channels/method_channel';
import { connectTestHost } from '../platform/test_host';
import { eventBus } from '../shell/events/event_bus';
import { messageCenter } from './message_center';

test('pushed notices tell who has joined, to each user who logs in', async () => {
  vi.spyOn(console, 'info').mockImplementation(() => {});
  const calls: unknown[] = [];
  const component = new MethodChannel('jux_hxm_plugin', connectTestHost());
  component.setMethodCallHandler((method, args) => void calls.push([method, args]));
  const joined = vi.fn();
  eventBus.on('EVENT_VOG_INVITATION_ACCEPT_NOTICE_INVITE', joined);

  await messageCenter.online('7');
  await messageCenter.online('8');
  const connection = { channelId: 'vog_notice', bizId: 'vog', disableSync: false };
  // The receiver is added once for both logins, while each login gets its own `online` call with
  // the next callback id.
  expect(calls).toEqual([
    ['addReceiver', { channelId: 'vog_notice' }],
    ['online', { callbackId: 1, data: { ...connection, userId: '7' } }],
    ['online', { callbackId: 2, data: { ...connection, userId: '8' } }],
  ]);

  // Just the last entry has both 1002 and 1005. The null one must not stop the loop before it.
  const notices = [
    { pos_type: 1001, notice_type: 1005, body: { nickname: '姑姑' } },
    null,
    { pos_type: 1002, notice_type: 1002, body: { nickname: '叔叔' } },
    { pos_type: 1002, notice_type: 1005, body: { nickname: '奶奶', avatar_url: 'a.png' } },
  ];
  const data = JSON.stringify({ notices });
  await component.invokeMethod('onHxmMessageReceive', { channelId: 'vog_notice', data });
  await vi.waitFor(() => expect(joined).toHaveBeenCalledOnce(), 3000);
  expect(joined).toHaveBeenCalledWith({
    accept_list: [{ nickname: '奶奶', avatarUrl: 'a.png' }],
  });
});
