import { expect, test } from 'vitest';
import { takeErrors } from '../../platform/test_errors';
import { connectTestHost } from '../../platform/test_host';
import { BasePlugin } from './base_plugin';

const name = 'zq_account_plugin';

/** A plug-in with its host, which writes down what it is asked. */
function createPlugin() {
  const host = connectTestHost();
  const calls: unknown[] = [];
  host.handle(name, (method, args) => void calls.push([method, args]));
  const answer = (callbackId: unknown, data?: unknown) =>
    host.call(name, 'onInvokeCallback', { callbackId, data });
  return { plugin: new BasePlugin(name), host, calls, answer };
}

test('answers reach the callback of their call for as long as it waits', async () => {
  const { plugin, calls, answer } = createPlugin();
  const heard: unknown[] = [];
  const once = (data: unknown) => {
    heard.push(['once', data]);
    return false;
  };
  const twice = (data: unknown) => {
    heard.push(['twice', data]);
    return heard.length < 3;
  };

  const ids = [
    plugin.invokeMethodWithCallback('logout', once, { token: '' }),
    plugin.invokeMethodWithCallback('loginByThirdPartyAccount', twice, { type: 3 }),
  ];
  expect(await Promise.all(ids)).toEqual([1, 2]);
  expect(calls).toEqual([
    ['logout', { callbackId: 1, data: { token: '' } }],
    ['loginByThirdPartyAccount', { callbackId: 2, data: { type: 3 } }],
  ]);

  const data = { ok: true };
  for (const id of [2, 1, 1, 2, 2, 7]) expect(await answer(id, data)).toBeNull();
  expect(heard).toEqual([
    ['twice', data],
    ['once', data],
    ['twice', data],
  ]);
});

test('every call reaches the handler, and only a bad answer fails the host', async () => {
  const { plugin, host, answer } = createPlugin();
  const heard: string[] = [];
  plugin.setMethodCallHandler((method, _) => {
    heard.push(method);
    return 'kept';
  });
  const broken = () => undefined as unknown as boolean;
  await plugin.invokeMethodWithCallback('logout', broken, { token: '' });

  expect(await host.call(name, 'onUserInfoRefresh')).toBeNull();
  expect(await answer(9)).toBeNull();
  await expect(answer(1)).rejects.toThrow('waits for more');
  expect(takeErrors()).toEqual([expect.any(TypeError)]);
  await expect(answer('1')).rejects.toThrow('callbackId');
  await expect(answer(1, 'text')).rejects.toThrow('data');
  expect(heard).toEqual(['onUserInfoRefresh', 'onInvokeCallback']);
});
