import { beforeEach, describe, expect, type MockInstance, test, vi } from 'vitest';
import { device } from '../../platform/device';
import { connectTestHost } from '../../platform/test_host';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import {
  androidPage,
  iosPage,
  slideFromBelow,
  slideFromLeft,
  slideFromRight,
} from '../../toolkit/navigator/transitions';
import { pageContainerBridge } from './page_container_bridge';
import type { RouteParams } from './route_tree';
import { Router, type TransitionType } from './router';

let router: Router;
let log: MockInstance<typeof console.info>;

beforeEach(() => {
  log = vi.spyOn(console, 'info').mockImplementation(() => {});
});

/** Shows a page with its parameters. */
const show = { handlerFunc: (_: unknown, params: RouteParams) => JSON.stringify(params) };

/** Builds the view of the top route, as the navigator does once it is shown. */
function build() {
  const { top } = appNavigator;
  return top?.settings.view(top);
}

/** The names of the pages on the stack of this test. */
function getNames() {
  const { top } = appNavigator;
  return appNavigator.layers
    .filter((route) => route.isOpen && route.container === top?.container)
    .map((route) => route.name);
}

test('without a container nothing opens or closes', async () => {
  router = new Router();
  router.define('/a', { handler: show });
  log.mockClear();
  expect(await router.navigateTo('/flarn/a')).toBeUndefined();
  router.pop();
  router.popUntil('/');
  expect(log.mock.calls).toEqual(Array(3).fill(['No page container is open']));
});

describe('in a container', () => {
  beforeEach(() => {
    log.mockClear();
    router = new Router();
    router.defineContainerRoute({ first: () => 'first' });
    pageContainerBridge.openContainer({ id: crypto.randomUUID(), name: 'first', params: {} });
    for (const path of ['/a', 'b', '/flarn/c']) router.define(path, { handler: show });
  });

  test('a page gets its parameters unchanged and is named by its whole path', () => {
    const params = { text: '宝贝 & 妈妈=a?b/c+d%', empty: '' };
    router.push(`/flarn/a?${router.paramsStringify(params)}`);
    expect(build()).toBe(JSON.stringify(params));
    expect(appNavigator.top?.name).toBe(`/flarn/a?${router.paramsStringify(params)}`);

    router.push('/flarn/b?');
    expect(build()).toBe('{}');
    router.push('/flarn/c?familyid=7&momentid=9');
    expect(build()).toBe('{"familyid":"7","momentid":"9"}');
    expect(getNames().slice(2)).toEqual(['/flarn/b?', '/flarn/c?familyid=7&momentid=9']);
  });

  test('other paths are pages of the host', async () => {
    const calls: unknown[] = [];
    connectTestHost().handle('host', (method, args) => void calls.push([method, args]));
    router.push('settingsPage?from=%E5%AE%B6');
    router.push('/web/view');
    await expect.poll(() => calls).toHaveLength(2);
    expect(calls).toEqual([
      ['openPage', { url: 'settingsPage', params: { from: '家' } }],
      ['openPage', { url: '/web/view', params: {} }],
    ]);
    expect(getNames()).toEqual(['/']);
  });

  test('a URL that can not be read opens nothing', () => {
    router.push('/flarn/a?name=%E5');
    router.push('');
    expect(getNames()).toEqual(['/']);
    expect(log.mock.calls).toEqual([[expect.stringMatching(/^_parseRoute e: URIError/)]]);
  });

  test.each([
    ['on top', {}, ['/', '/flarn/a', '/flarn/b', '/flarn/c']],
    ['in place of the top page', { replace: true }, ['/', '/flarn/a', '/flarn/c']],
    ['right above a page', { removeUtil: '/' }, ['/', '/flarn/c']],
    ['alone', { clearStack: true, removeUtil: '/' }, ['/flarn/c']],
  ])('a page opens %s', async (_, options, names) => {
    router.push('/flarn/a');
    router.push('/flarn/b');
    const result = router.navigateTo('/flarn/c', options);
    expect(getNames()).toEqual(names);
    appNavigator.top?.close('done');
    expect(await result).toBe('done');
  });

  test('closes the top page, or all above one', () => {
    for (const name of ['a', 'b', 'c']) router.push(`/flarn/${name}`);
    router.pop();
    expect(getNames()).toEqual(['/', '/flarn/a', '/flarn/b']);
    router.popUntil('/');
    expect(getNames()).toEqual(['/']);
  });

  test('an action runs at once, with the route that asks for it', async () => {
    const handlerFunc = vi.fn();
    router.define('/act', { handler: { type: 'function', handlerFunc } });
    const context = appNavigator.top;
    const answer = router.navigateTo('/flarn/act?x=1', { context });
    expect(handlerFunc).toHaveBeenCalledExactlyOnceWith(context, { x: '1' });
    expect(await answer).toBe('Non visual route type.');
    expect(getNames()).toEqual(['/']);
  });

  test('an unknown path fails, unless there is a page for it', async () => {
    const message = "No registered route was found to handle '/flarn/x'.";
    router.push('/flarn/x');
    await expect(router.navigateTo('/flarn/x')).rejects.toMatchObject({
      message,
      path: '/flarn/x',
    });
    expect(log.mock.calls).toEqual([[message], [message]]);

    router.notFoundHandler = show;
    router.push('/flarn/x?y=1');
    expect(build()).toBe('{}');
  });

  test.each<[TransitionType | undefined, object, object]>([
    [undefined, slideFromBelow, slideFromBelow],
    ['native', androidPage, iosPage],
    ['cupertino', iosPage, iosPage],
    ['cupertinoFullScreenDialog', slideFromBelow, slideFromBelow],
    ['inFromRight', slideFromRight, slideFromRight],
  ])('the transition "%s" on Android and iOS', (transitionType, android, ios) => {
    router.define('/t', { handler: show, transitionType });
    const getTransition = () => router.matchRoute(undefined, '/flarn/t').route?.transition;
    expect(getTransition()).toEqual(android);
    device.change({ os: 'ios' });
    expect(getTransition()).toEqual(ios);
    device.change({ os: 'android' });

    const options = { transitionType: 'inFromLeft', transitionDuration: 90 } as const;
    const { route } = router.matchRoute(undefined, '/flarn/t', options);
    expect(route?.transition).toEqual({ ...slideFromLeft, duration: 90 });
  });
});
