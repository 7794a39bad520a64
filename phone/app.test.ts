import { expect, test } from 'vitest';
import { ChannelError } from '../src/platform/channels/channel_error';
import { host } from '../src/platform/channels/messenger';
import { MethodChannel } from '../src/platform/channels/method_channel';
import { createPorts } from '../src/platform/test_host';
import { BasePlugin } from '../src/shell/plugins/base_plugin';
import { App } from './app';
import { EventLog } from './event_log';

function startApp(app: App) {
  const [appPort, phonePort] = createPorts();
  host.connect(appPort);
  app.connect(phonePort);
}

test('what is known at once is called back before the call returns, the rest when it is there', async () => {
  const app = new App(new EventLog());
  let finish = (_: object) => {};
  app.serve('component', {
    add: ({ a, b }: { a: number; b: number }) => ({ sum: a + b }),
    wait: () => new Promise((resolve) => (finish = resolve)),
  });
  startApp(app);
  const plugin = new BasePlugin('component');
  const heard: unknown[] = [];
  const call = async (method: string, data?: Record<string, unknown>) => {
    await plugin.invokeMethodWithCallback(method, (answer) => Boolean(heard.push(answer)), data);
    heard.push(`${method} returned`);
  };

  await call('add', { a: 1, b: 2 });
  await call('wait');
  finish({ late: true });
  await expect.poll(() => heard).toHaveLength(4);

  expect(heard).toEqual([{ sum: 3 }, 'add returned', 'wait returned', { late: true }]);
  await expect(plugin.invokeMethod('toString')).rejects.toMatchObject({
    code: ChannelError.notImplemented,
  });
});

test('an answer for the app before it does not reach the one that runs now', async () => {
  const app = new App(new EventLog());
  const answers: ((data: object) => void)[] = [];
  app.serve('component', { ask: () => new Promise((resolve) => answers.push(resolve)) });
  const heard: unknown[] = [];
  for (const _ of ['first', 'second']) {
    startApp(app);
    const plugin = new BasePlugin('component');
    await plugin.invokeMethodWithCallback('ask', (answer) => Boolean(heard.push(answer)));
  }

  answers[0]?.({ for: 'first' });
  answers[1]?.({ for: 'second' });
  await expect.poll(() => heard).toEqual([{ for: 'second' }]);
});

test('a call that the app fails is listed, and nobody calls an app that is not there', async () => {
  const log = new EventLog();
  const app = new App(log);
  app.tell('page', 'open');
  startApp(app);
  new MethodChannel('page').setMethodCallHandler(() => {
    throw new Error('no such page');
  });
  app.tell('page', 'open');
  await expect.poll(() => log.events).toHaveLength(1);
  expect(log.events[0]).toMatchObject({
    kind: 'failure',
    name: 'page open',
    details: 'no such page',
  });

  app.disconnect();
  app.tell('page', 'open');
  for (let index = 0; index < 250; index++) log.add('log', String(index));
  expect(log.events).toHaveLength(200);
  expect(log.events[0]?.name).toBe('249');
});
