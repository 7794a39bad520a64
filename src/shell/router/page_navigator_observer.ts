import { type ChangeEvent, ChangeNotifier } from '../../platform/change_notifier';
import type { RouteChange } from '../../toolkit/navigator/navigator';
import { getActiveRoute } from './active_route';

/** Knows which page is on top. While a dialog or sheet lies there, none is. */
class PageNavigatorObserver {
  /** Tells the code 1 after a push and 2 after a pop. */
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
    this.notifier.notify({ code: change.type === 'push' ? 1 : 2, data: { routeName } });
  }
}

export const pageNavigatorObserver = new PageNavigatorObserver();
