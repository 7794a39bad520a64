/*
 * Puts Push between a server and an app that are both played here. The browser's EventSource is
 * replaced by a class that records each stream, so a test can open, feed or refuse it, and the
 * number of streams shows how often a connection was tried. Messages and states that reach the
 * app's end are collected in order. Connecting takes several asynchronous steps, which is why the
 * streams are polled for. A test that has opened streams ends by logging out or cutting the
 * network, so that none stays connected into the next.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ChangeNotifier } from '../../src/platform/change_notifier';
import { host, Messenger } from '../../src/platform/channels/messenger';
import { createPorts } from '../../src/platform/test_host';
import type { HxmMessage } from '../../src/shell/plugins/hxm_message';
import { juxHxmPlugin } from '../../src/shell/plugins/jux_hxm_plugin';
import { App } from '../app';
import { EventLog } from '../event_log';
import { Server } from '../server';
import { Settings } from '../settings';
import type { Account } from './account';
import { Push } from './push';

const channel = 'jux_hxm_plugin';

/** The server's end of an event stream, for the test to play. */
class TestStream {
  /**
   * These have the values of the real EventSource, because code that compares with its constants
   * gets this class instead. A new stream starts at 0, connecting.
   */
  static readonly OPEN = 1;
  static readonly CLOSED = 2;
  static readonly all: TestStream[] = [];
  readyState = 0;
  onopen = () => {};
  onerror = () => {};
  onmessage = (_: { data: string }) => {};
  tellPlace = (_: { data: string }) => {};

  constructor(readonly url: string) {
    TestStream.all.push(this);
  }

  /**
   * Keeps one listener, for the one event with a name of its own. A test calls it to play that
   * event.
   */
  addEventListener(_event: 'place', listener: TestStream['tellPlace']) {
    this.tellPlace = listener;
  }

  open() {
    this.readyState = TestStream.OPEN;
    this.onopen();
  }

  /**
   * Like the real one, it reports no error when it is closed: a test that plays a refusal has to
   * call the handler itself.
   */
  close() {
    this.readyState = TestStream.CLOSED;
  }
}

class TestAccount extends ChangeNotifier<void> {
  /**
   * The space shows that the ticket is encoded in the address. After a change a test has to
   * notify, as a plain field tells nobody.
   */
  ticket: string | undefined = 'a b';
  readonly profile = { uid: '7' };
  refresh = vi.fn(async () => {});
}

beforeEach(() => {
  vi.stubGlobal('EventSource', TestStream);
  // The list is shared by all tests, and they count its entries from 0.
  TestStream.all.length = 0;
});
afterEach(() => {
  // Done here and not in the test that fakes them, so that they come back even if it fails.
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test('messages come for the channels that are online, while somebody is logged in', async () => {
  const settings = new Settings();
  const account = new TestAccount();
  const app = new App(new EventLog());
  new Push(app, new Server(settings), settings, account as unknown as Account);
  const [appPort, phonePort] = createPorts();
  // This is the app's own end, which its real plugin speaks through.
  host.connect(appPort);
  app.connect(phonePort);
  const heard: unknown[] = [];
  const hear = ({ data }: HxmMessage) => heard.push(data);
  juxHxmPlugin.addReceiver('vog_im', hear);
  // This channel has a receiver but never goes online, so its messages must not arrive.
  juxHxmPlugin.addReceiver('vog_notice', hear);
  // States go into the same list as messages, 1 for connected and 0 for not, which also checks
  // their order.
  juxHxmPlugin.addNUbixStateListener((state) => heard.push(state));
  expect(await juxHxmPlugin.online('vog_im', 'vog', '7', false)).toBe(true);

  await expect
    .poll(() => TestStream.all.map(({ url }) => url))
    .toEqual(['/phone/push?ticket=a+b&pos=']);
  const [stream] = TestStream.all;
  stream?.open();
  // The unwanted message goes first: if it were passed on, it would stand before the other one.
  for (const channelId of ['vog_notice', 'vog_im']) {
    stream?.onmessage({ data: JSON.stringify({ channelId, data: channelId }) });
  }
  await expect.poll(() => heard).toEqual([1, 'vog_im']);

  settings.change({ network: 'none' });
  await expect.poll(() => heard).toEqual([1, 'vog_im', 0]);
  expect(stream?.readyState).toBe(TestStream.CLOSED);
  // Without a network the answer is false, yet the channel's messages come again below without
  // another request.
  expect(await juxHxmPlugin.online('vog_im', 'vog', '7', false)).toBe(false);
  settings.change({ network: 'wifi' });
  await expect.poll(() => TestStream.all).toHaveLength(2);
  const [, reconnected] = TestStream.all;
  reconnected?.onmessage({ data: '{"channelId":"vog_im","data":"again"}' });
  await expect.poll(() => heard).toEqual([1, 'vog_im', 0, 'again']);

  // The next one has asked for no channel yet.
  account.ticket = 'c';
  // Another ticket is another login: the old stream closes, and the channels asked for under it no
  // longer count.
  account.notify();
  expect(reconnected?.readyState).toBe(TestStream.CLOSED);
  await expect.poll(() => TestStream.all).toHaveLength(3);
  const next = TestStream.all[2];
  next?.onmessage({ data: '{"channelId":"vog_im","data":"for c"}' });
  await juxHxmPlugin.online('vog_im', 'vog', '8', false);
  next?.onmessage({ data: '{"channelId":"vog_im","data":"for c, online"}' });
  // The first four entries are from the login before. The message sent before the channel went
  // online is missing for good.
  await expect.poll(() => heard.slice(4)).toEqual(['for c, online']);

  account.ticket = undefined;
  account.notify();
  expect(next?.readyState).toBe(TestStream.CLOSED);
});

test('news of moments wait until the app is there, and each comes once', async () => {
  const settings = new Settings();
  const phone = new App(new EventLog());
  const account = new TestAccount() as unknown as Account;
  new Push(phone, new Server(settings), settings, account);
  const heard: unknown[] = [];
  // Each start is a new app that knows nothing, and it asks for the channel at once.
  const startApp = () => {
    const app = new Messenger();
    app.handle(channel, (_, message) => void heard.push(message));
    const [appPort, phonePort] = createPorts();
    app.connect(appPort);
    phone.connect(phonePort);
    return app.call(channel, 'online', { channelId: 'vog_moment_cmd' });
  };
  // The place goes along as a number beside the data. The app gets the message without it.
  const send = (...places: number[]) => {
    for (const pos of places) {
      const data = JSON.stringify({ channelId: 'vog_moment_cmd', data: `${pos}`, pos });
      TestStream.all.at(-1)?.onmessage({ data });
    }
  };
  // The count includes the new stream, so the address returned is that of the latest connection.
  const reconnect = async (count: number) => {
    settings.change({ network: 'none' });
    settings.change({ network: 'wifi' });
    await expect.poll(() => TestStream.all).toHaveLength(count);
    return TestStream.all.at(-1)?.url;
  };

  await expect.poll(() => TestStream.all).toHaveLength(1);
  TestStream.all[0]?.tellPlace({ data: '3' });
  // No app is there to take these, so the place stays at 3 and the server is asked for them again.
  send(4, 5);
  expect(await reconnect(2)).toContain('pos=3');
  send(4, 5);
  await startApp();
  // 4 and 5 have now come twice and 5 a third time, but the app hears 4, 5 and 6 once each.
  send(5, 6);
  const messages = ['4', '5', '6'].map((data) => ({ channelId: 'vog_moment_cmd', data }));
  await expect.poll(() => heard).toEqual(messages);

  phone.disconnect();
  // Again nobody takes it: the next connection asks from 6, the last one that the app got.
  send(7);
  expect(await reconnect(3)).toContain('pos=6');
  settings.change({ network: 'none' });
});

test('a refused connection is tried again, once, also when the network comes and goes', async () => {
  vi.useFakeTimers();
  const settings = new Settings();
  const account = new TestAccount();
  new Push(new App(new EventLog()), new Server(settings), settings, account as unknown as Account);
  const refuse = async (count: number) => {
    await expect.poll(() => TestStream.all).toHaveLength(count);
    // Closed before the error is told: that is how a refusal differs from a break after which an
    // EventSource connects again by itself.
    TestStream.all.at(-1)?.close();
    TestStream.all.at(-1)?.onerror();
    // The next one may connect now, and a rest begins.
    await navigator.locks.request('push', () => {});
    await vi.advanceTimersByTimeAsync(0);
  };
  await refuse(1);
  // Two returns of the network during the rest may bring only one new stream, the second in all.
  for (const network of ['none', 'wifi', 'none', 'wifi'] as const) settings.change({ network });
  await refuse(2);
  // Only the refreshes of the coming try are to be counted. A retry left over from the changes
  // above would add another.
  account.refresh.mockClear();
  await vi.advanceTimersByTimeAsync(5000);
  await expect.poll(() => TestStream.all).toHaveLength(3);
  expect(account.refresh).toHaveBeenCalledOnce();
  settings.change({ network: 'none' });
});

test('one tab is connected for all, until another takes over', async () => {
  // Each tab has its own settings, app and Push. They share only what the browser shares between
  // tabs.
  const openTab = async () => {
    const settings = new Settings();
    const phone = new App(new EventLog());
    const account = new TestAccount() as unknown as Account;
    new Push(phone, new Server(settings), settings, account);
    const app = new Messenger();
    const heard: unknown[] = [];
    app.handle(channel, (_, message) => void heard.push(message));
    const [appPort, phonePort] = createPorts();
    app.connect(appPort);
    phone.connect(phonePort);
    await app.call(channel, 'online', { channelId: 'vog_im' });
    return { settings, heard, getState: () => app.call(channel, 'getNUbixState') };
  };
  const first = await openTab();
  // The first must be connected before the second opens, or it would be open which of them has the
  // stream.
  await expect.poll(() => TestStream.all).toHaveLength(1);
  const second = await openTab();
  const [stream] = TestStream.all;
  expect(await second.getState()).toBe(0);
  stream?.open();
  // The second tab has no stream of its own and still knows the state of the first one's.
  expect(await second.getState()).toBe(1);
  stream?.onmessage({ data: '{"channelId":"vog_im"}' });
  await expect.poll(() => second.heard).toEqual([{ channelId: 'vog_im' }]);
  expect(first.heard).toEqual(second.heard);
  expect(TestStream.all).toHaveLength(1);

  // The first tab gives up its connection, and the second opens a stream of its own in its place.
  first.settings.change({ network: 'none' });
  await expect.poll(() => TestStream.all).toHaveLength(2);
  second.settings.change({ network: 'none' });
});

test('a login that the server has forgotten opens no stream', async () => {
  const settings = new Settings();
  const account = new TestAccount();
  account.refresh.mockImplementation(async () => {
    account.ticket = undefined;
    account.notify();
  });
  new Push(new App(new EventLog()), new Server(settings), settings, account as unknown as Account);
  await expect.poll(() => account.refresh).toHaveBeenCalled();
  // It would have its turn before this.
  await new Promise((resolve) => setTimeout(resolve));
  // Locks of one name are granted in the order of the requests, so once this one is granted, an
  // earlier request has been served.
  await navigator.locks.request('push', () => {});
  expect(TestStream.all).toEqual([]);
});
