/*
 * Runs the start-up against a test host that fails the first question for the device and answers
 * the second. Pages and errors pass through the app's navigator and the monitor meanwhile, and the
 * test checks that they come out afterwards in their original order.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { device } from '../platform/device';
import { takeErrors } from '../platform/test_errors';
import { connectTestHost } from '../platform/test_host';
import { appNavigator } from '../toolkit/navigator/app_navigator';
import { initConfig, initObserver, recordError } from './telemetry_start_up';

const view = () => null;

test('the monitor follows pages and errors, and reports them once the device is known', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  vi.spyOn(console, 'info').mockImplementation(() => {});
  const testHost = connectTestHost();
  let asked = 0;
  testHost.handle('jux_baseframework_plugin', () => {
    if (++asked === 1) throw new Error('not yet');
    return 'device';
  });
  const calls: unknown[] = [];
  testHost.handle('zq.flarn.io/appMonitor', (method, args) => {
    if (method === 'init') calls.push(args);
    // The arguments of `init` have no log type, so they pass both checks below and are recorded
    // once, whole.
    const { logType, data } = args as { logType: string; data: Record<string, string> };
    if (logType === 'flupv') calls.push(`${data.w_url} ${data.wl_pgcnt}`);
    if (logType === 'fluerr') calls.push(`${data.w_url} ${data.w_msg}`);
  });

  initConfig();
  initObserver();
  // The system is read after the host has answered, so setting it after `initConfig` still selects
  // the iOS settings.
  device.change({ os: 'ios' });
  appNavigator.openContainer({ id: '1', name: 'first' }, { view });
  const covered = appNavigator.push({ name: '/covered', view });
  appNavigator.push({ view });
  // Closing the page beneath the dialog leaves two pages open, which is why the second container
  // is expected as "/ 2".
  covered.close();
  recordError(new Error('under a dialog'));
  appNavigator.openContainer({ id: '2', name: 'second' }, { view });
  // A replacement adds no page view to the expected list, yet later errors carry its name.
  appNavigator.replace({ name: '/new', view });
  recordError('in its place');
  appNavigator.closeContainer('1');
  recordError('alone');

  await vi.advanceTimersByTimeAsync(1000);
  expect(takeErrors()).toMatchObject([{ message: 'not yet' }]);
  expect(calls).toEqual([]);
  // The retry is due 60,000 ms after the failure, so the 1,000 ms above could not reach it.
  await vi.advanceTimersByTimeAsync(60_000);
  expect(calls).toEqual([
    {
      appId: 'nestlogios',
      appSecret: expect.stringMatching(/^.{16}$/),
      prd: '',
      bver: '',
      uid: 'device',
      intl: false,
    },
    '/ 0',
    '/covered 1',
    '/covered/_/Popup 2',
    '/covered/_/Popup Error|Error: under a dialog',
    '/ 2',
    '/new Error|in its place',
    '/new Error|alone',
  ]);
});
