/*
 * Asks a whole Phone, over a pair of ports, for its client parameters and its cipher, as the app
 * does through its plugin.
 */
import { expect, test } from 'vitest';
import { decrypt } from '../../server/cipher';
import { host } from '../../src/platform/channels/messenger';
import { createPorts } from '../../src/platform/test_host';
import { JuxBaseframeworkPlugin } from '../../src/shell/plugins/jux_baseframework_plugin';
import { Phone } from '../phone';
import { storage } from '../storage';

test('client parameters come by their codes, and fill the addresses that ask for them', async () => {
  const phone = new Phone();
  const [appPort, phonePort] = createPorts();
  host.connect(appPort);
  phone.app.connect(phonePort);

  // Cut into pairs, this gives os, ve and zz. No parameter has the code zz, so it comes back as
  // its own value.
  expect(await JuxBaseframeworkPlugin.getZQParam('osvezz')).toEqual({
    os: 'Android%20phone',
    ve: '1.0.0',
    zz: 'zz',
  });
  // A lone "$5" stays, since only two small letters between dollar signs are replaced. "vech"
  // becomes two parameters, and the match ends at "&", so d=2 is kept.
  for (const [url, expanded] of [
    ['', ''],
    ['https://a.cn/b?c=$5', 'https://a.cn/b?c=$5'],
    ['https://a.cn/$ve$/b?os=$os$', 'https://a.cn/1.0.0/b?os=Android%20phone'],
    ['https://a.cn/b?c=1&zq_param_str=vech&d=2', 'https://a.cn/b?c=1&ve=1.0.0&ch=browser&d=2'],
  ] as const) {
    expect(await JuxBaseframeworkPlugin.expandZQParam(url)).toBe(expanded);
  }
});

test('what the phone encrypts names its login, whose secret opens it', async () => {
  const credentials = { ticket: 'a-b', secret: btoa('s'.repeat(32)) };
  // Has to be stored before the phone is made, because Account reads the login on construction.
  storage.write('login', { profile: {}, credentials });
  const phone = new Phone();
  const [appPort, phonePort] = createPorts();
  host.connect(appPort);
  phone.app.connect(phonePort);

  const token = (await JuxBaseframeworkPlugin.encStringBase64('zqid=7')) ?? '';
  const [ticket, encrypted = ''] = token.split('.');
  expect(ticket).toBe(credentials.ticket);
  expect(await decrypt(credentials.secret, encrypted)).toBe('zqid=7');
  expect(await JuxBaseframeworkPlugin.decStringBase64(token)).toBe('zqid=7');
});
