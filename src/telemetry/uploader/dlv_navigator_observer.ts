import type { RouteChange } from '../../toolkit/navigator/navigator';
import type { Route } from '../../toolkit/navigator/route';
import { RouterEvent } from '../monitor/base_event';
import { type PageInfoData, popupSuffix } from '../monitor/page_info_data';
import { performanceMonitor } from '../monitor/performance';

/** Tells the monitor how pages, dialogs and sheets come and go. */
class DlvNavigatorObserver {
  readonly #pages = new WeakMap<Route, PageInfoData>();

  observe({ type, route, previous }: RouteChange) {
    const oldPageInfoData = type === 'replace' ? previous && this.#pages.get(previous) : undefined;
    if (type === 'push' || type === 'replace') {
      // Dialogs and sheets have no name of their own.
      const pageName = route.name ?? (previous?.name ?? '') + popupSuffix;
      this.#pages.set(route, { uniqueId: String(route.id), pageName });
    }
    const pageInfoData = this.#pages.get(route);
    performanceMonitor.pushEvent(new RouterEvent(type, { pageInfoData, oldPageInfoData }));
  }
}

export const dlvNavigatorObserver = new DlvNavigatorObserver();
