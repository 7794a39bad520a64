/*
 * Runs the shared `messageCenter` through its two jobs, taking pushed notices and keeping banners
 * in line. The queue outlives each test, so whatever a test puts up has to be closed or cleared
 * before the next one. `Banner` stands for any widget and builds just its name, which lets an
 * order be compared as a string.
 */
import { expect, test, vi } from 'vitest';
import { connectTestHost } from '../../platform/test_host';
import { eventBus } from '../../shell/events/event_bus';
import { zqAccountPlugin } from '../../shell/plugins/zq_account_plugin';
import { messageCenter } from './message_center';
import { MessageCenterBaseItem } from './message_center_base_item';
import { MessageCenterWidget } from './message_center_widget';

test('pushed notices tell who has joined, to each user who logs in', async () => {
  vi.spyOn(console, 'info').mockImplementation(() => {});
  const calls: unknown[] = [];
  const phone = connectTestHost();
  phone.handle('jux_hxm_plugin', (method, args) => void calls.push([method, args]));
  const joined = vi.fn();
  eventBus.on('EVENT_VOG_INVITATION_ACCEPT_NOTICE_INVITE', joined);

  await messageCenter.online('7');
  await messageCenter.online('8');
  const connection = { channelId: 'vog_notice', bizId: 'vog', disableSync: false };
  expect(calls).toEqual([
    ['addReceiver', { channelId: 'vog_notice' }],
    ['online', { callbackId: 1, data: { ...connection, userId: '7' } }],
    ['online', { callbackId: 2, data: { ...connection, userId: '8' } }],
  ]);

  const notices = [
    { pos_type: 1001, notice_type: 1005, body: { nickname: '姑姑' } },
    null,
    { pos_type: 1002, notice_type: 1002, body: { nickname: '叔叔' } },
    { pos_type: 1002, notice_type: 1005, body: { nickname: '奶奶', avatar_url: 'a.png' } },
  ];
  const data = JSON.stringify({ notices });
  await phone.call('jux_hxm_plugin', 'onHxmMessageReceive', { channelId: 'vog_notice', data });
  await expect.poll(() => joined).toHaveBeenCalledOnce();
  expect(joined).toHaveBeenCalledWith({
    accept_list: [{ nickname: '奶奶', avatarUrl: 'a.png' }],
  });
});

class Banner extends MessageCenterWidget {
  constructor(
    readonly name: string,
    notice: Partial<MessageCenterBaseItem> = {},
  ) {
    // A key given as undefined still replaces the default here, which is how a case gets a notice
    // without a family.
    super(MessageCenterBaseItem.of({ posId: '1', noticeType: 1, priority: 1000, ...notice }));
  }

  build() {
    return this.name;
  }
}

/** What a family's timeline shows, one after the other. */
function closeAll(familyId = '1') {
  const names: unknown[] = [];
  while (true) {
    // Closing goes by the shown banner's own notice, because its `posId` decides whether the line
    // for every family or that of one family moves up.
    const widget = messageCenter.currentMessageWidget(familyId);
    if (!widget) return names.join(' ');
    names.push(widget.build());
    messageCenter.popMessage(widget.baseItem);
  }
}

// In the first case b (900) goes behind a (1100), then c (1000) outranks b and so comes before
// both. This needs a family whose kinds aren't known yet, since an emptied kind keeps its place.
// In the second, 300 and 100 line up, each 200 outranks the 100 and goes to the front, and 50 goes
// to the end.
test.each([
  [
    'a kind that outranks another one comes before all',
    [
      new Banner('a', { noticeType: 1, priority: 1100 }),
      new Banner('b', { noticeType: 2, priority: 900 }),
      new Banner('c', { noticeType: 3, priority: 1000 }),
    ],
    'c a b',
  ],
  [
    'within a kind the later one comes first, unless it ranks below all',
    [300, 100, 200, 200, 50].map((subPriority, index) => new Banner(`${index}`, { subPriority })),
    '3 2 0 1 4',
  ],
  ['without ranks they keep their order', [new Banner('a'), new Banner('b')], 'a b'],
  [
    'one that clears others leaves other kinds and families alone',
    [
      new Banner('a'),
      new Banner('b', { noticeType: 2 }),
      new Banner('c', { posId: '2' }),
      new Banner('d', { clearOther: true }),
    ],
    'd b',
  ],
  [
    'those for every family come first',
    [new Banner('a'), new Banner('b', { posId: '' }), new Banner('c', { posId: undefined })],
    'b c a',
  ],
])('banners wait in line: %s', (_, widgets, expected) => {
  messageCenter.addMessageList(widgets);
  expect(closeAll()).toBe(expected);
  // One case leaves a banner with family 2, which the first call doesn't reach.
  closeAll('2');
});

test('a logout takes all banners away', () => {
  messageCenter.addMessageList([new Banner('a'), new Banner('b', { posId: '' })]);
  const shown: unknown[] = [];
  const stop = messageCenter.messageNotifier.subscribe(() =>
    shown.push(messageCenter.currentMessageWidget('1')),
  );
  // Listeners are told once, after the queue has been emptied, so the single look already finds
  // nothing.
  zqAccountPlugin.changes.notify();
  stop();
  expect(shown).toEqual([undefined]);
});
