/*
 * Follows lines from `ULog` through the log plugin to a test host, and checks which of them
 * arrive.
 */
import { expect, test } from 'vitest';
import { connectTestHost } from '../../platform/test_host';
import { JuxUlogPlugin } from './jux_ulog_plugin';
import { ULog } from './ulog';

test('only lines worth keeping reach the log of the host; without a host they are dropped', async () => {
  // No host is connected yet. The failed call has to be swallowed, since Vitest fails a run on an
  // unhandled rejection.
  ULog.i('FeedLog', 'nobody there');
  const calls: unknown[] = [];
  connectTestHost().handle('jux_ulog_plugin', (method, args) => void calls.push([method, args]));

  ULog.d('FeedLog', 'detail');
  ULog.i('FeedLog', 'news');
  JuxUlogPlugin.triggerUpload();

  await expect.poll(() => calls).toHaveLength(2);
  expect(calls).toEqual([
    ['printLog', { level: 2, tag: 'FeedLog', message: 'news' }],
    ['triggerUpload', null],
  ]);
});
