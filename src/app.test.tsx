import { expect, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { startApp } from './app';
import { network } from './platform/network';
import { connectTestHost } from './platform/test_host';
import { eventBus } from './shell/events/event_bus';
import { takeHostCalls } from './shell/host_calls';
import { followTextScale } from './shell/text_scale';

const testHost = connectTestHost();
const calls: unknown[] = [];

/** One component of the host writes down what it is asked. */
function serve(name: string, answer: unknown = null) {
  // The call is noted before the answer goes back, as [name, method, args], the shape the expected
  // entries at the end of the first test have.
  testHost.handle(name, (method, args) => {
    calls.push([name, method, args]);
    return answer;
  });
}

test('the app follows its host, the account and the signals to its tabs', async () => {
  for (const name of ['router', 'broadcast', 'broadcast.native', 'userTrack']) {
    serve(`zq.flarn.io/${name}`);
  }
  for (const name of ['hxm', 'qiv', 'ulog']) serve(`jux_${name}_plugin`, {});
  serve('host');
  serve('zq_account_plugin', { uid: '7' });
  serve('jux_start_up_process');
  serve('jux_baseframework_plugin');
  vi.spyOn(window, 'fetch').mockImplementation(async (request) => {
    const families = [{ family_id: '1', kids: [{ kid_id: '2', nickname: '小禾' }] }];
    // fetch may be given a string, a URL or a Request; wrapping it yields one absolute url to look
    // at in each case.
    const { url } = new Request(request);
    return Response.json({ code: 0, data: url.includes('/vog/families') ? families : undefined });
  });
  // Both listeners push into one array, so the comparison at the end checks the order between the
  // two kinds of event too.
  const heard: unknown[] = [];
  eventBus.on('AppLifecycleStateEvent', (data) => heard.push(data));
  eventBus.on('MULTI_TAB_ON_MAIN_PAGE_SELECTED_DOUBLE_TAP', () => heard.push('double tap'));

  const element = document.createElement('div');
  document.body.append(element);
  takeHostCalls();
  startApp(element);
  await testHost.call('jux_start_up_process', 'doJobs');
  const container = { id: '1', name: '/flarn/flarnFragment', params: {} };
  await testHost.call('host', 'openContainer', container);
  /** The album above has tabs, too. */
  const getSelected = () =>
    screen.getByRole('tab', { selected: true }).elements().at(-1)?.textContent;
  await screen.getByRole('button', { name: '同意', exact: true }).click();
  await expect.element(screen.getByRole('tab', { name: '小禾' })).toBeVisible();

  await screen.getByRole('tab', { name: '禾苗册' }).dblClick();
  eventBus.emit('JUMP_TO_PAGE', 2);
  await expect.poll(() => getSelected()).toBe('我的');
  eventBus.emit('JUMP_TO_PAGE', 3);
  await testHost.call('zq_account_plugin', 'onAccountLogoutSuccess');
  await expect.poll(() => getSelected()).toBe('禾苗册');
  await expect.element(screen.getByRole('button', { name: '手机号登录' })).toBeVisible();

  // Emptied in place because the handlers hold on to this very array. What the start recorded is
  // gone, so the entries expected below must come from the lifecycle changes and the second
  // doJobs.
  calls.length = 0;
  await testHost.call('host', 'platform', { lifecycle: 'paused' });
  await testHost.call('host', 'platform', { lifecycle: 'resumed' });
  await testHost.call('jux_start_up_process', 'doJobs');
  // One 'paused' from the host is heard as 'inactive' and then 'paused', while 'resumed' comes
  // alone. The match is exact, so a state sent during the start would fail it.
  expect(heard).toEqual([
    'double tap',
    { state: 'inactive' },
    { state: 'paused' },
    { state: 'resumed' },
  ]);
  const answers = [
    ['host', 'systemBars', { style: 'dark' }],
    ['jux_start_up_process', 'jobsFinished', null],
  ];
  // Other calls may stand between these two, in whatever order; polling gives the asynchronous
  // ones time to arrive.
  await expect.poll(() => calls).toEqual(expect.arrayContaining(answers));
});

test('texts grow with the screen and the phone, and the app keeps clear of the system bars', async () => {
  takeHostCalls();
  followTextScale();
  const safeArea = { top: 36, bottom: 20 };
  await testHost.call('host', 'platform', { textScale: 1.2, safeArea, network: 'mobile' });
  const { style } = document.documentElement;
  // A window 750 wide would give 750 / 375 * 1.2 = 2.4.
  expect(Number(style.getPropertyValue('--text-scale'))).toBeCloseTo((innerWidth / 375) * 1.2);
  expect(style.getPropertyValue('--safe-top')).toBe('36px');
  expect(style.getPropertyValue('--safe-bottom')).toBe('20px');
  expect(network.state).toBe('mobile');
});
