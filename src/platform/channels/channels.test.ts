import { beforeEach, expect, test } from 'vitest';
import { takeErrors } from '../test_errors';
import { connectTestHost, createPorts } from '../test_host';
import { ChannelError } from './channel_error';
import { EventChannel } from './event_channel';
import { Messenger } from './messenger';
import { MethodChannel } from './method_channel';

let phone: Messenger;

beforeEach(() => {
  phone = connectTestHost();
});

test('each call gets its own answer, in whatever order the host answers', async () => {
  const answers = new Map<unknown, (answer: string) => void>();
  phone.handle('account', (_, args) => new Promise((resolve) => answers.set(args, resolve)));
  const channel = new MethodChannel('account');
  const first = channel.invokeMethod('qts', 'first');
  const second = channel.invokeMethod('qts', 'second');
  await expect.poll(() => answers.size).toBe(2);

  answers.get('second')?.('2');
  answers.get('first')?.('1');

  expect(await Promise.all([first, second])).toEqual(['1', '2']);
});

test('failures of the host reach the caller with code, message and details', async () => {
  phone.handle('account', (method) => {
    if (method === 'qts') throw new ChannelError('busy', 'Try later', { seconds: 3 });
    if (method === 'fail') throw new ChannelError('old', 'Unsendable details', new Date());
    return new Date();
  });
  const channel = new MethodChannel('account');

  await expect(channel.invokeMethod('qts')).rejects.toMatchObject({
    code: 'busy',
    message: 'Try later',
    details: { seconds: 3 },
  });
  await expect(channel.invokeMethod('now')).rejects.toThrow('"result" is no JSON value');
  await expect(channel.invokeMethod('fail')).rejects.toMatchObject({ code: 'old', details: null });
  await expect(new MethodChannel('unknown').invokeMethod('any')).rejects.toMatchObject({
    code: ChannelError.notImplemented,
  });
});

test('the host calls the app and always hears back', async () => {
  new MethodChannel('router').setMethodCallHandler((method, args) => {
    if (method === 'fail') throw new TypeError('no path');
    return method === 'echo' ? args : undefined;
  });
  const router = new MethodChannel('router', phone);

  expect(await router.invokeMethod('echo', { path: '/' })).toEqual({ path: '/' });
  expect(await router.invokeMethod('nothing')).toBeNull();
  await expect(router.invokeMethod('fail')).rejects.toThrow('no path');
});

test('who listens later is not silenced by the one before', async () => {
  phone.handle('broadcast', () => null);
  const heard: unknown[] = [];
  const cancel = new EventChannel('broadcast').listen(() => {});
  new EventChannel('broadcast').listen((event) => heard.push(event));
  cancel();
  await new MethodChannel('broadcast', phone).invokeMethod('event', 1);
  expect(heard).toEqual([1]);
});

test('an app that has started anew gets no answers of the one before', async () => {
  const answers: ((answer: string) => void)[] = [];
  phone.handle('account', () => new Promise((resolve) => answers.push(resolve)));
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
  answers[0]?.('for the old app');
  answers[1]?.('for the new app');
  expect(await answer).toBe('for the new app');
});

test('an event that its listener chokes on leaves the stream alive; cancelling ends it', async () => {
  const calls: string[] = [];
  phone.handle('broadcast', (method) => void calls.push(method));
  const heard: unknown[] = [];
  const errors: unknown[] = [];
  const cancel = new EventChannel('broadcast').listen(
    (event) => {
      heard.push(event);
      if (event === 1) throw new Error('choked');
    },
    (error) => errors.push(error),
  );
  const broadcast = new MethodChannel('broadcast', phone);

  await broadcast.invokeMethod('event', 1);
  await broadcast.invokeMethod('error', 'lost');
  await broadcast.invokeMethod('event', 2);
  cancel();
  await expect(broadcast.invokeMethod('event', 3)).rejects.toThrow();

  expect(heard).toEqual([1, 2]);
  expect(errors).toEqual(['lost']);
  expect(calls).toEqual(['listen', 'cancel']);
  expect(takeErrors()).toEqual([new Error('choked')]);
});
