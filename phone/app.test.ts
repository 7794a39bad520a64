/*
 * Checks the phone's side of the channels against the app's real messenger, joined by a pair of
 * ports in one process. The stubbed share service answers one method at once and holds the other's
 * answers back, so that a test decides when they arrive. This shows the order of callbacks, what
 * becomes of answers after a restart, and what the event log keeps.
 */
import { expect, test } from 'vitest';
import { ChannelError } from '../src/platform/channels/channel_error';
import { host } from '../src/platform/channels/messenger';
import { MethodChannel } from '../src/platform/channels/method_channel';
import { ShareContentType, ShareScene } from '../src/platform/host_api/share_channel';
import { createPorts } from '../src/platform/test_host';
import { BasePlugin } from '../src/shell/plugins/base_plugin';
import { App } from './app';
import { EventLog } from './event_log';

const link = {
  contentType: ShareContentType.WEB_PAGE,
  title: '禾苗册',
  content: '',
  shareUrl: '',
  pageUrl: '',
  thumbData: '',
  imageData: '',
  scene: ShareScene.WECHAT_FRIEND,
};

interface Sharing {
  readonly result: boolean;
}

/** A phone's app whose owner shares at once with one service, and later with the other. */
function createApp() {
  const app = new App(new EventLog());
  // Resolvers of the open calls, in the order in which the calls came.
  const answers: ((answer: Sharing) => void)[] = [];
  app.serve('jux_share_plugin', {
    shareToWechat: ({ title }) => ({ result: title === link.title }),
    shareToQQ: () => new Promise((resolve) => answers.push(resolve)),
    isSupport: () => true,
  });
  return { app, answers };
}

/**
 * A second call with the same app stands for a restart: new ports take the place of the old ones.
 */
function startApp(app: App) {
  const [appPort, phonePort] = createPorts();
  host.connect(appPort);
  app.connect(phonePort);
}

test('what is known at once is called back before the call returns, the rest when it is there', async () => {
  const { app, answers } = createApp();
  startApp(app);
  const plugin = new BasePlugin('jux_share_plugin');
  const heard: unknown[] = [];
  for (const method of ['shareToWechat', 'shareToQQ'] as const) {
    // The push gives the new length, at least 1, so the callback returns false.
    await plugin.invokeMethodWithCallback(method, (answer) => !heard.push(answer), link);
    heard.push(`${method} returned`);
  }
  answers[0]?.({ result: false });
  await expect.poll(() => heard).toHaveLength(4);

  expect(heard).toEqual([
    { result: true },
    'shareToWechat returned',
    'shareToQQ returned',
    { result: false },
  ]);
  // Every plain object inherits toString, so looking the name up without care would find a method
  // that was not served.
  await expect(host.call('jux_share_plugin', 'toString')).rejects.toMatchObject({
    code: ChannelError.notImplemented,
  });
});

test('an answer for the app before it does not reach the one that runs now', async () => {
  const { app, answers } = createApp();
  const heard: unknown[] = [];
  for (const _ of ['first', 'second']) {
    startApp(app);
    const plugin = new BasePlugin('jux_share_plugin');
    await plugin.invokeMethodWithCallback('shareToQQ', (answer) => !heard.push(answer), link);
  }

  // The answer for the first start comes first; if it got through, it would stand at the head of
  // the list.
  answers[0]?.({ result: false });
  answers[1]?.({ result: true });
  await expect.poll(() => heard).toEqual([{ result: true }]);
});

test('a call that the app fails is listed, and nobody calls an app that is not there', async () => {
  const log = new EventLog();
  const app = new App(log);
  // Nothing is connected yet. This must leave no event, since just one is expected below.
  app.tell('host', 'back');
  startApp(app);
  new MethodChannel('host').setMethodCallHandler(() => {
    throw new Error('no such page');
  });
  app.tell('host', 'back');
  await expect.poll(() => log.events).toHaveLength(1);
  expect(log.events[0]).toMatchObject({
    kind: 'failure',
    name: 'host back',
    details: 'no such page',
  });

  app.disconnect();
  app.tell('host', 'back');
  for (let index = 0; index < 250; index++) log.add('log', String(index));
  expect(log.events).toHaveLength(200);
  // The newest is first: of 250 entries, 249 down to 50 remain, and the failure has dropped out.
  expect(log.events[0]?.name).toBe('249');
});
