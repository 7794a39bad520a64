/*
 * Checks requests from building to answer: signing, parameters about the phone, encryption, choice
 * of server and proxy, and the reports of failures. Most tests send to "/test", whose server sends
 * back the request it got or the body and status named in the query; others replace fetch to see
 * the address or to count calls. The test host plays account, encryption and tracking, and the
 * variables above the setup let each test change its answers.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Messenger } from '../../platform/channels/messenger';
import { connectTestHost } from '../../platform/test_host';
import { zqAccountPlugin } from '../plugins/zq_account_plugin';
import { EnvUtil, VOG_ENV_STATE } from '../utils/env_util';
import { VogProxy } from './vog_proxy';
import { VogRequestBuilder } from './vog_request_builder';

let phone: Messenger;
let ticket: string;
let accountCalls: number;
let clientParams: unknown;
let failures: unknown[];

beforeEach(() => {
  vi.stubEnv('VITE_API_URL', '/test');
  ticket = 'first';
  accountCalls = 0;
  clientParams = undefined;
  failures = [];
  phone = connectTestHost();
  // The signature repeats ticket and vcode, so a test can see which ticket was signed and for what
  // second.
  phone.handle('zq_account_plugin', (method, args) => {
    accountCalls++;
    return method === 'qts' ? ticket : `${ticket} ${(args as { vcode: string }).vcode}`;
  });
  // Base64 stands in for encryption. For any other method the host gives clientParams or, when a
  // test sets none, returns the keys it was asked for.
  phone.handle('jux_baseframework_plugin', (method, args) => {
    const { keys, data } = args as { keys: string; data: string };
    if (method === 'encStringBase64') return btoa(data);
    return method === 'decStringBase64' ? atob(data) : (clientParams ?? { keys });
  });
  phone.handle('zq.flarn.io/userTrack', (_, args) => {
    failures.push((args as { params: unknown }).params);
  });
});

// Environment and proxy are shared by all builders, so a value left behind would send the requests
// of later tests elsewhere.
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllEnvs();
  EnvUtil.envState = undefined;
  VogProxy.proxyIp = '';
});

const logIn = () => phone.call('zq_account_plugin', 'onAccountLoginSuccess', {});

test('a request is signed and tells of the phone', async () => {
  // The vcode is in whole seconds, so the 999 milliseconds must vanish and not round it up to
  // 1600000001.
  vi.useFakeTimers({ toFake: ['Date'], now: 1_600_000_000_999 });
  // The host's values come percent-encoded: "%20" becomes a blank, while the plus sign stays a
  // plus. They follow the builder's and the request's own parameters.
  clientParams = { os: 'Pixel%203+' };
  const builder = new VogRequestBuilder().addQueryParameter('family', 1).build();
  const answer = await builder.post('/moments', { data: [1], queryParameters: { page: 2 } });
  expect(answer?.data).toMatchObject({
    method: 'POST',
    headers: {
      'x-u-qts-wg': 'first',
      'x-u-vcode': '1600000000',
      'x-u-sign-wg': 'first 1600000000',
    },
    query: [
      ['family', '1'],
      ['page', '2'],
      ['os', 'Pixel 3+'],
    ],
    body: '[1]',
  });
});

test('an unsigned request carries the headers that it is given', async () => {
  const builder = new VogRequestBuilder().qts(false).addHeaders({ 'X-U-VCODE': '5' }).build();
  expect(await builder.get('')).toMatchObject({ data: { headers: { 'x-u-vcode': '5' } } });
  expect(accountCalls).toBe(0);
});

// In the first case "osve" travels to the host as the wanted keys and comes back as the parameter
// "keys". In the second, the number 3 spoils the whole set: even the valid "os" is left out, and
// "zq_param_str" stays in the query.
test.each([
  ['as the caller wants it', undefined, [['keys', 'osve']]],
  ['not at all when a part is no text', { os: 'any', ve: 3 }, [['zq_param_str', 'osve']]],
])('the phone is told of %s', async (_, params, query) => {
  clientParams = params;
  const builder = new VogRequestBuilder().addQueryParameter('zq_param_str', 'osve').build();
  expect(await builder.get('')).toMatchObject({ data: { query } });
});

// Each row gives a name, the query for the test server and the expected data, then the type and
// part of the message of the reported failure, if one is expected. A refusal with status 500 still
// brings its body to the caller; an answer that can't be read brings undefined.
test.each([
  ['an object', { body: '{"timestamp":0}' }, { timestamp: 0 }],
  ['nothing in JSON', { body: 'null' }, null],
  ['a refusal', { body: '{"code":7}', status: 500 }, { code: 7 }, 'RESPONSE', '{"code":7}'],
  ['an empty body', { body: '' }, undefined, 'DEFAULT', 'JSON object'],
  ['a list', { body: '[]' }, undefined, 'DEFAULT', 'JSON object'],
  ['half a second', { body: '{"timestamp":1.5}' }, undefined, 'DEFAULT', 'whole number'],
  ['a time in text', { body: '{"timestamp":"15"}' }, undefined, 'DEFAULT', 'timestamp'],
])('%s as answer', async (_, query, data, type?: string, message?: string) => {
  const answer = await new VogRequestBuilder().build().delete('?a=1', { queryParameters: query });
  expect(answer?.data).toEqual(data);
  // The path keeps the "?a=1" that was written into it, but not the parameters that were passed
  // separately.
  const failure = {
    ev_ct: 'network',
    error_type: type,
    error_msg: expect.stringContaining(message ?? ''),
    error_path: `${location.origin}/test?a=1`,
    spm: 'kirn.any.0.0',
  };
  await expect.poll(() => failures).toMatchObject(type ? [failure] : []);
});

// Three requests give undefined: one with a flag that is no boolean, one without a ticket and one
// whose builder was never built. Two reports are expected for them.
test('what can not be signed, flagged or was never built is not sent', async () => {
  const fetch = vi.spyOn(window, 'fetch');
  const unclear = new VogRequestBuilder().addExtra('_KEY_QTS', 'no').build();
  expect(await unclear.get('')).toBeUndefined();
  phone.handle('zq_account_plugin', () => {
    throw new Error('No ticket');
  });
  expect(await new VogRequestBuilder().build().get('')).toBeUndefined();
  expect(await new VogRequestBuilder().get('')).toBeUndefined();
  await expect.poll(() => failures).toHaveLength(2);
  expect(fetch).not.toHaveBeenCalled();
});

test('the host encrypts what is sent and decrypts what comes back', async () => {
  const fetch = vi.spyOn(window, 'fetch');
  const headers = { 'X-U-Content-Encoding': 'any', 'Content-Type': 'application/json' };
  // The mock returns the body it was sent. The encrypted text thus comes back as the answer, and
  // the header for the encoding has it decrypted before it is read as JSON.
  fetch.mockImplementation(async (_, init) => new Response(init?.body, { headers }));
  const builder = new VogRequestBuilder().addExtra('_KEY_ENCRYPT', true).build();

  expect(await builder.patch('', { data: { code: 7 } })).toMatchObject({ data: { code: 7 } });
  expect(fetch.mock.lastCall?.[1]?.body).toBe(btoa('{"code":7}'));
  expect(await builder.patch('', { data: 'no JSON' })).toBeUndefined();
  await expect.poll(() => failures).toHaveLength(1);
});

test('a request goes to the environment of its moment, through the proxy of its building', async () => {
  const fetch = vi.spyOn(window, 'fetch').mockImplementation(async () => {
    return new Response('{}', { status: 502 });
  });
  vi.stubEnv('VITE_TEST_API_URL', 'http://api.example.org/');
  const direct = new VogRequestBuilder().build();
  VogProxy.proxyIp = '10.0.0.2';
  const proxied = new VogRequestBuilder().build();
  // Set after both builders are built, yet both go to the test address, so the environment is
  // looked up for each request. The proxy is fixed at building: only the second builder, made
  // after proxyIp was set, uses it.
  EnvUtil.envState = VOG_ENV_STATE.Test;
  clientParams = {};

  for (const builder of [direct, proxied]) await builder.get('/moments');
  expect(fetch.mock.calls.map(([url]) => String(url))).toEqual([
    'http://api.example.org/moments',
    `${location.origin}/proxy/10.0.0.2/http%3A%2F%2Fapi.example.org/moments`,
  ]);
  // Both reports name the real address, as the proxy's interceptor restores the base URL when a
  // request fails.
  const failure = { error_path: 'http://api.example.org/moments' };
  await expect.poll(() => failures).toMatchObject([failure, failure]);
});

test('signing headers are kept until somebody logs in, whoever hears of it first', async () => {
  await logIn();
  const first = await VogRequestBuilder.quickGetQtsHeader();
  expect(await VogRequestBuilder.quickGetQtsHeader()).toBe(first);
  // One call for the ticket and one for the signature; the second request for headers got the kept
  // object.
  expect(accountCalls).toBe(2);

  let heard: Promise<object> | undefined;
  // The listener asks for headers while the login is still being announced. It must already get
  // the new ticket, so the old headers have to be dropped before listeners like this one run.
  const listener = () => {
    heard = VogRequestBuilder.quickGetQtsHeader();
  };
  zqAccountPlugin.onAccounLoginSuccess(listener);
  ticket = 'second';
  await logIn();
  zqAccountPlugin.offEvent(listener);
  expect(await heard).toMatchObject({ 'X-U-QTS-WG': 'second' });
});

test('a login between ticket and signature makes both anew', async () => {
  let calls = 0;
  phone.handle('zq_account_plugin', (method) => {
    // The login comes during the second call, the signature for the first ticket. Calls 1 and 2
    // are thrown away, and the header is made of calls 3 and 4, so ticket and signature belong to
    // the same account.
    if (++calls === 2) void logIn();
    return `${method} ${calls}`;
  });
  const header = await VogRequestBuilder.getQtsHeader();
  expect(header).toMatchObject({ 'X-U-QTS-WG': 'qts 3', 'X-U-SIGN-WG': 'signWG 4' });
});
