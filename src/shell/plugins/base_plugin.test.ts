import { expect, test } from 'vitest';
import { MethodChannel } from '../../platform/channels/method_channel';
import { takeErrors } from '../../platform/test_errors';
import { connectTestHost } from '../../platform/test_host';
import { BasePlugin } from './base_plugin';

/** A plug-in with its other end, which writes down what it is asked. */
function createPlugin(name: string) {
  const component = new MethodChannel(name, connectTestHost());
  const calls: unknown[] = [];
  component.setMethodCallHandler((method, args) => void calls.push([method, args]));
  const answer = (callbackId: unknown, data?: unknown) =>
    component.invokeMethod('onInvokeCallback', { callbackId, data });
  return { plugin: new BasePlugin(name), component, calls, answer };
}

test('answers reach the callback of their call for as long as it waits', async () => {
  const { plugin, calls, answer } = createPlugin('a');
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
    plugin.invokeMethodWithCallback('login', once),
    plugin.invokeMethodWithCallback('scan', twice, { size: 2 }),
  ];
  expect(await Promise.all(ids)).toEqual([1, 2]);
  expect(calls).toEqual([
    ['login', { callbackId: 1, data: {} }],
    ['scan', { callbackId: 2, data: { size: 2 } }],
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
  const { plugin, component, answer } = createPlugin('b');
  const heard: string[] = [];
  plugin.setMethodCallHandler((method) => {
    heard.push(method);
    return 'kept';
  });
  await plugin.invokeMethodWithCallback('share', () => undefined as unknown as boolean);

  expect(await component.invokeMethod('onChange')).toBeNull();
  expect(await answer(9)).toBeNull();
  await expect(answer(1)).rejects.toThrow('waits for more');
  expect(takeErrors()).toEqual([expect.any(TypeError)]);
  await expect(answer('1')).rejects.toThrow('callbackId');
  await expect(answer(1, 'text')).rejects.toThrow('data');
  expect(heard).toEqual(['onChange', 'onInvokeCallback']);
});
