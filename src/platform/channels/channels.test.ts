/*
 * Runs the app's channels against a test host over real ports, with both ends in one process.
 * Calls go in both directions: the app asks through MethodChannel and EventChannel, and the
 * phone's Messenger calls back into the handlers they have set. The tests cover what goes wrong
 * between two such sides: answers out of order, values that can't be sent, listeners that replace
 * each other, and an app that starts anew.
 */
import { beforeEach, expect, test } from 'vitest';
import { takeErrors } from '../test_errors';
import { connectTestHost, createPorts } from '../test_host';
import { ChannelError } from './channel_error';
import { EventChannel } from './event_channel';
import { Messenger } from './messenger';
import { MethodChannel } from './method_channel';

/**
 * The host's end, connected afresh for each test so that no handler is left over.
 */
let phone: Messenger;

beforeEach(() => {
  phone = connectTestHost();
});

const account = new MethodChannel('zq_account_plugin');

test('each call gets its own answer, in whatever order the host answers', async () => {
  const answers = new Map<string, (answer: string) => void>();
  phone.handle(account.name, (_, args) => {
    const { vcode } = args as { vcode: string };
    return new Promise((resolve) => answers.set(vcode, resolve));
  });
  const first = account.invokeMethod('signWG', { vcode: 'first' });
  const second = account.invokeMethod('signWG', { vcode: 'second' });
  // Both calls must have arrived before they are answered: a missing entry would be skipped
  // silently below, and its call would wait forever.
  await expect.poll(() => answers.size).toBe(2);

  answers.get('second')?.('2');
  answers.get('first')?.('1');

  expect(await Promise.all([first, second])).toEqual(['1', '2']);
});

test('failures of the host reach the caller with code, message and details', async () => {
  phone.handle(account.name, (method) => {
    if (method === 'qts') throw new ChannelError('busy', 'Try later', { seconds: 3 });
    // A Date can't be sent. As details of a failure it is replaced by null, so the code still gets
    // through; as an answer, below, it makes the call itself fail.
    if (method === 'signWG') throw new ChannelError('old', 'Unsendable details', new Date());
    return new Date();
  });

  await expect(account.invokeMethod('qts')).rejects.toMatchObject({
    code: 'busy',
    message: 'Try later',
    details: { seconds: 3 },
  });
  await expect(account.invokeMethod('isLogin')).rejects.toThrow('"result" is no JSON value');
  const signature = account.invokeMethod('signWG', { vcode: '1' });
  await expect(signature).rejects.toMatchObject({ code: 'old', details: null });
  // Nobody handles this channel on the phone, and the caller is told so instead of waiting.
  await expect(new MethodChannel('host').invokeMethod('exit')).rejects.toMatchObject({
    code: ChannelError.notImplemented,
  });
});

test('the host calls the app and always hears back', async () => {
  new MethodChannel('host').setMethodCallHandler((method, args) => {
    if (method === 'back') throw new TypeError('no page');
    return method === 'platform' ? args : undefined;
  });

  expect(await phone.call('host', 'platform', { os: 'ios' })).toEqual({ os: 'ios' });
  // The handler returns undefined here, which JSON lacks, so null arrives.
  expect(await phone.call('host', 'nothing')).toBeNull();
  await expect(phone.call('host', 'back')).rejects.toThrow('no page');
});

const broadcasts = 'zq.flarn.io/broadcast';
const createEvent = (key_event: string) => ({ key_event, key_data: {} });

test('who listens later is not silenced by the one before', async () => {
  phone.handle(broadcasts, () => null);
  const heard: unknown[] = [];
  const cancel = new EventChannel(broadcasts).listen(() => {});
  new EventChannel(broadcasts).listen((event) => heard.push(event));
  // The second listener has taken over the channel's handler, so this late cancel must neither
  // remove it nor tell the host to stop.
  cancel();
  await phone.call(broadcasts, 'event', createEvent('a'));
  expect(heard).toEqual([createEvent('a')]);
});

test('an app that has started anew gets no answers of the one before', async () => {
  const answers: ((answer: string) => void)[] = [];
  phone.handle('account', () => new Promise((resolve) => answers.push(resolve)));
  // Connects the same phone to a new pair of ports and a new Messenger, as a restart of the app
  // would.
  const startApp = () => {
    const [appPort, phonePort] = createPorts();
    phone.connect(phonePort);
    const app = new Messenger();
    app.connect(appPort);
    return app;
  };
  startApp().call('account', 'slow');
  await expect.poll(() => answers).toHaveLength(1);
  const answer = startApp().call('account', 'isLogin');
  await expect.poll(() => answers).toHaveLength(2);
  // The old answer is given first, so if it were let through, the new app's call would complete
  // with the wrong text.
  answers[0]?.('for the old app');
  answers[1]?.('for the new app');
  expect(await answer).toBe('for the new app');
});

test('an event that its listener chokes on leaves the stream alive; cancelling ends it', async () => {
  const calls: string[] = [];
  phone.handle(broadcasts, (method) => void calls.push(method));
  const heard: unknown[] = [];
  const errors: unknown[] = [];
  const cancel = new EventChannel(broadcasts).listen(
    ({ key_event }) => {
      heard.push(key_event);
      if (key_event === 'a') throw new Error('choked');
    },
    (error) => errors.push(error),
  );

  await phone.call(broadcasts, 'event', createEvent('a'));
  await phone.call(broadcasts, 'error', 'lost');
  await phone.call(broadcasts, 'event', createEvent('b'));
  cancel();
  // Cancelling has removed the app's handler, so the phone's next event is refused.
  await expect(phone.call(broadcasts, 'event', createEvent('c'))).rejects.toThrow();

  expect(heard).toEqual(['a', 'b']);
  // Holds just what the host sent as an error. The listener's own exception is reported apart from
  // it, as the last line checks.
  expect(errors).toEqual(['lost']);
  expect(calls).toEqual(['listen', 'cancel']);
  expect(takeErrors()).toEqual([new Error('choked')]);
});
