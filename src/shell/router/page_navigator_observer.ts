import { type ChangeEvent, ChangeNotifier } from '../../platform/change_notifier';
import type { RouteChange } from '../../toolkit/navigator/navigator';
import { getActiveRoute } from './active_route';

/** What has happened to the page on top. */
export const PageNavigatorEvent = { didPush: 1, didPop: 2 } as const;

/** Knows which page is on top. While a dialog or sheet lies there, none is. */
class PageNavigatorObserver {
  readonly notifier = new ChangeNotifier<ChangeEvent<{ readonly routeName: string | undefined }>>();
  #routeName: string | undefined;

  getCurrRouterName() {
    return this.#routeName;
  }

  observe(change: RouteChange) {
    const route = getActiveRoute(change);
    if (!route) return;
    const routeName = route.name;
    this.#routeName = routeName;
    // Without the parameters, which can hold a token.
    console.info(`PageNavigatorObserver._routeActive() ${routeName?.split('?')[0] ?? ''}`);
    const { didPush, didPop } = PageNavigatorEvent;
    this.notifier.notify({ code: change.type === 'push' ? didPush : didPop, data: { routeName } });
  }
}

export const pageNavigatorObserver = new PageNavigatorObserver();
