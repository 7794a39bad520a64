import { expect, test, vi } from 'vitest';
import { Navigator } from '../../toolkit/navigator/navigator';
import { PageNavigatorEvent, pageNavigatorObserver } from './page_navigator_observer';

const { didPush, didPop } = PageNavigatorEvent;
const view = () => null;

test('the name on top is known after each push and pop, and none is under a dialog', () => {
  const log = vi.spyOn(console, 'info').mockImplementation(() => {});
  const navigator = new Navigator();
  navigator.changes.subscribe((change) => pageNavigatorObserver.observe(change));
  const heard: unknown[] = [];
  pageNavigatorObserver.notifier.subscribe(({ code, data: { routeName } }) => {
    expect(pageNavigatorObserver.getCurrRouterName()).toBe(routeName);
    heard.push([code, routeName]);
  });

  navigator.openContainer({ id: '1', name: 'first' }, { view });
  const dialog = navigator.push({ view });
  dialog.close();
  const covered = navigator.push({ view });
  const page = navigator.push({ name: '/flarn/login_ui?token=secret', view });
  covered.close();
  page.close();

  expect(heard).toEqual([
    [didPush, '/'],
    [didPush, undefined],
    [didPop, '/'],
    [didPush, undefined],
    [didPush, '/flarn/login_ui?token=secret'],
    [didPop, '/'],
  ]);
  expect(log).toHaveBeenCalledWith('PageNavigatorObserver._routeActive() /flarn/login_ui');
});
