/*
 * Checks the order in which two calls of one turn reach the host. The web view waits for a timer
 * before it calls, so the log's request overtakes it although it is made second.
 */
import { expect, test } from 'vitest';
import { connectTestHost } from '../../platform/test_host';
import { JuxTivraPlugin } from './jux_tivra_plugin';
import { JuxUlogPlugin } from './jux_ulog_plugin';

test('the host opens a web page after what else the app asks of it in this turn', async () => {
  const phone = connectTestHost();
  const calls: unknown[] = [];
  phone.handle('jux_tivra_plugin', (method, args) => void calls.push([method, args]));
  phone.handle('jux_ulog_plugin', (method) => void calls.push(method));

  const opened = JuxTivraPlugin.openWebViewWithURL('https://album.example/terms');
  JuxUlogPlugin.triggerUpload();
  await opened;

  expect(calls).toEqual([
    'triggerUpload',
    ['openWebViewWithURL', { url: 'https://album.example/terms' }],
  ]);
});
