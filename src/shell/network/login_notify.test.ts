/*
 * Checks what LoginNotify sends at login and logout and what it prints about the result. A test
 * host plays the account plugin, which gives ticket and signature, fetch is replaced by a fixed
 * answer, and the console lines are collected so that they can be compared as a whole.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Messenger } from '../../platform/channels/messenger';
import { device } from '../../platform/device';
import { connectTestHost } from '../../platform/test_host';
import { EnvUtil } from '../utils/env_util';
import { LoginNotify } from './login_notify';

let phone: Messenger;
let printed: string[];

beforeEach(() => {
  vi.stubEnv('VITE_API_URL', '/api');
  vi.stubEnv('VITE_ANDROID_APP_KEY', '11111111');
  vi.stubEnv('VITE_IOS_APP_KEY', '22222222');
  printed = [];
  vi.spyOn(console, 'info').mockImplementation((line) => void printed.push(line));
  phone = connectTestHost();
  phone.handle('zq_account_plugin', (method) => (method === 'qts' ? 'ticket' : 'signature'));
});

afterEach(() => {
  vi.unstubAllEnvs();
  // The device is shared by the whole module, so a test that switched to iOS must not leave that
  // to the next one.
  device.change({ os: 'android' });
});

function mockAnswer(body: string) {
  const headers = { 'Content-Type': 'application/json' };
  return vi.spyOn(window, 'fetch').mockResolvedValue(new Response(body, { headers }));
}

// On Android no "apns" is sent, whatever the build. On iOS only "ent" is passed on as it is; "app"
// becomes "default". The unset device model still appears, as an empty value.
test.each([
  ['android', undefined, 'app_key=11111111&device_model='],
  ['ios', 'ent', 'app_key=22222222&apns=ent&device_model='],
  ['ios', 'app', 'app_key=22222222&apns=default&device_model='],
] as const)('a login on %s of the build "%s" tells the server', async (os, subVerson, query) => {
  device.change({ os });
  Object.assign(EnvUtil, { subVerson, deviceModel: undefined });
  const fetch = mockAnswer('{"status":200}');
  await LoginNotify.notify2ServiceLogin();
  const [url, init] = fetch.mock.lastCall ?? [];
  expect(String(url)).toBe(`${location.origin}/api/1/member/login/notify?${query}`);
  expect(init?.method).toBe('POST');
  expect(printed).toEqual(['LoginNotify notify2ServiceLogin success']);
});

// The handler numbers its signatures. A header of 1 shows that the request carries the signature
// made before it was built and was not given a second one.
test('a logout is signed once, and prints no secret', async () => {
  const fetch = mockAnswer('{"status":"200"}');
  let signatures = 0;
  phone.handle('zq_account_plugin', (method) => (method === 'qts' ? 'ticket' : `${++signatures}`));
  await LoginNotify.notify2ServiceLogout();
  const [url, init] = fetch.mock.lastCall ?? [];
  expect(String(url)).toContain('/1/member/logout/notify?');
  expect(new Headers(init?.headers).get('X-U-SIGN-WG')).toBe('1');
  // Only the names of the headers may be printed, not their values. The status here is the text
  // "200", not the number, so the answer counts as a failure.
  expect(printed).toEqual([
    'LoginNotify {X-U-QTS-WG, X-U-VCODE, X-U-SIGN-WG}',
    'LoginNotify notify2ServiceLogout fail {{"status":"200"}}',
  ]);
});

// The error must end in a printed line, not in a rejected promise, since a rejection could stop
// the logout that waits for this call.
test('without a ticket the user can still log out', async () => {
  const fetch = mockAnswer('{}');
  phone.handle('zq_account_plugin', () => {
    throw new Error('No ticket');
  });
  await LoginNotify.notify2ServiceLogout();
  expect(fetch).not.toHaveBeenCalled();
  expect(printed).toEqual(['LoginNotify notify2ServiceLogout fail {ChannelError: No ticket}']);
});
