import { beforeEach, expect, test, vi } from 'vitest';
import { Messenger } from '../src/platform/channels/messenger';
import { createPorts } from '../src/platform/test_host';
import { Phone } from './phone';

let phone: Phone;
/** What the app has been told. */
let calls: [method: string, args: unknown][];

/** Starts an app that writes down what it is told, and gives its end of the line. */
function startApp() {
  const told: typeof calls = [];
  calls = told;
  const app = new Messenger();
  for (const channel of [
    'host',
    'jux_start_up_process',
    'zq.flarn.io/router',
    'zq.flarn.io/broadcast',
  ]) {
    app.handle(channel, (method, args) => void told.push([method, args]));
  }
  const [appPort, phonePort] = createPorts();
  app.connect(appPort);
  phone.start(phonePort);
  return app;
}

beforeEach(() => {
  phone = new Phone();
  return () => vi.useRealTimers();
});

const firstPage = ['openContainer', expect.objectContaining({ name: '/flarn/flarnFragment' })];

test('an app hears where it runs, then opens its first screen; each new one again', async () => {
  // The second one starts behind the home screen, which stays.
  for (const lifecycle of ['resumed', 'paused']) {
    startApp();
    await expect.poll(() => calls).toHaveLength(3);
    expect(calls).toEqual([
      [
        'platform',
        {
          os: 'android',
          textScale: 1,
          volume: 1,
          network: 'wifi',
          lifecycle,
          safeArea: { top: 0, bottom: 0 },
        },
      ],
      ['doJobs', null],
      firstPage,
    ]);
    phone.launcher.goHome();
  }
});

test('pages and links wait until the app can take them, also after it has ended', async () => {
  const sendBoth = () => {
    phone.pages.open('/flarn/flarnPage', { id: '1' });
    phone.broadcasts.openLink({ biztype: 'home_page' });
  };
  const page = ['open_page', { path: '/flarn/flarnPage', params: { id: '1' } }];
  const link = [
    'event',
    { key_event: 'ZQLINK_SEND_BIZ_PARAM', key_data: { biztype: 'home_page' } },
  ];
  sendBoth();
  for (const _ of ['first', 'second']) {
    const app = startApp();
    await expect.poll(() => calls).toHaveLength(3);
    await app.call('zq.flarn.io/broadcast', 'listen');
    await app.call('zq.flarn.io/router', 'channelReady');
    await expect.poll(() => calls.slice(3)).toEqual([page]);
    await app.call('zq.flarn.io/broadcast.native', 'channelReady');
    await expect.poll(() => calls.slice(3)).toEqual([page, link]);

    await app.call('host', 'exit');
    expect(phone.launcher.isRunning).toBe(false);
    sendBoth();
    expect(phone.launcher.isRunning).toBe(true);
  }
});

test('the app follows what lies above it, and hears only what has changed', async () => {
  const app = startApp();
  await expect.poll(() => calls).toHaveLength(3);
  const tellsNext = async (traits: object) => {
    await expect.poll(() => calls.at(-1)).toEqual(['platform', traits]);
  };

  phone.settings.change({ os: 'ios', network: 'mobile' });
  await tellsNext({ os: 'ios', network: 'mobile' });
  // Two codes for the same permission, which the owner is asked for once.
  const ask = (code: number) => app.call('host', 'requestPermission', { code });
  const answers = Promise.all([ask(9), ask(14)]);
  await tellsNext({ lifecycle: 'inactive' });
  await app.call('zq.flarn.io/app_manager', 'moveToBackground');
  await tellsNext({ lifecycle: 'paused' });
  phone.launcher.goBack();
  phone.launcher.resume();
  await tellsNext({ lifecycle: 'inactive' });
  phone.screen.top?.close('neverAskAgain');
  await tellsNext({ lifecycle: 'resumed' });
  phone.launcher.goBack();
  await expect.poll(() => calls.at(-1)).toEqual(['back', null]);

  expect(await answers).toEqual([0, 0]);
  expect(await ask(9)).toBe(0);
  expect(await app.call('host', 'permission', { code: 2 })).toBe(3);
});

test('what opens the app closes the pages of the phone above it, and answers for its dialogs', async () => {
  const app = startApp();
  await app.call('host', 'openPage', { url: '/native', params: {} });
  const answer = app.call('host', 'requestPermission', { code: 9 });
  await expect.poll(() => phone.screen.layers).toHaveLength(3);
  phone.launcher.goHome();
  phone.pages.open('/flarn/flarnPage', {});
  expect(phone.launcher.lifecycle).toBe('resumed');
  expect(await answer).toBe(0);
});

test('a page starts when the phone asks for it, if the app opens it soon', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: 10_000 });
  const app = startApp();
  const getStartTime = (now: number) => {
    vi.setSystemTime(now);
    return app.call('high_available', 'getStartTime');
  };
  expect(await getStartTime(10_300)).toBe('10000');
  expect(await getStartTime(10_400)).toBe('10400');
  await app.call('zq.flarn.io/router', 'channelReady');
  phone.pages.open('/flarn/unknown', {});
  expect(await getStartTime(15_000)).toBe('15000');
});

test('settings that another tab changes hold here too', async () => {
  const otherTab = document.body.appendChild(document.createElement('iframe'));
  otherTab.contentWindow?.localStorage.setItem('phone/settings', '{"os":"ios"}');
  await expect.poll(() => phone.settings.values.os).toBe('ios');
  phone.settings.change({ network: 'mobile' });
  expect(new Phone().settings.values).toMatchObject({ os: 'ios', network: 'mobile' });
  otherTab.remove();
});
