import { expect, test } from 'vitest';
import { MethodChannel } from '../../platform/channels/method_channel';
import { connectTestHost } from '../../platform/test_host';
import { JuxTivraPlugin } from './jux_tivra_plugin';

test('the host opens a web page after what else the app asks of it in this turn', async () => {
  const phone = connectTestHost();
  const calls: unknown[] = [];
  phone.handle('jux_tivra_plugin', (method, args) => void calls.push([method, args]));
  phone.handle('other', (method) => void calls.push(method));

  const opened = JuxTivraPlugin.openWebViewWithURL('https://album.example/terms');
  new MethodChannel('other').invokeMethod('close');
  await opened;

  expect(calls).toEqual(['close', ['openWebViewWithURL', { url: 'https://album.example/terms' }]]);
});
