import { beforeEach, expect, test } from 'vitest';
import type { Messenger } from '../../platform/channels/messenger';
import { connectTestHost } from '../../platform/test_host';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import { appRouter } from './router';
import { routerChannel } from './router_channel';

let host: Messenger;
appNavigator.openContainer({ id: '1', name: 'first' }, { view: () => null });
appRouter.define('/a', { handler: { handlerFunc: () => null } });

beforeEach(() => {
  host = connectTestHost();
  appRouter.popUntil('/');
});

test('the host hears when it can ask, and its pages open in its order', async () => {
  const calls: string[] = [];
  host.handle('zq.flarn.io/router', (method) => void calls.push(method));
  routerChannel.init();
  await expect.poll(() => calls).toEqual(['channelReady']);

  const open = (path: string, params = {}) =>
    host.call('zq.flarn.io/router', 'open_page', { path, params });
  const names: (string | undefined)[] = [];
  const stop = appNavigator.changes.subscribe(({ route }) => names.push(route.name));
  const answers = [open('/flarn/a', { x: '1' }), open('a'), open('/flarn/b'), open('/flarn/a')];
  expect(await Promise.all(answers)).toEqual([null, null, null, null]);
  await expect.poll(() => names).toEqual(['/flarn/a?x=1', '/flarn/a?']);
  stop();
});

test.each([
  ['no arguments', null],
  ['a path that is no text', { path: 1, params: {} }],
  ['no parameters', { path: '/flarn/a' }],
  ['a parameter that is no text', { path: '/flarn/a', params: { x: 1 } }],
])('a request with %s fails', async (_, args) => {
  await expect(host.call('zq.flarn.io/router', 'open_page', args)).rejects.toThrow();
  expect(await host.call('zq.flarn.io/router', 'unknown', args)).toBeNull();
});
