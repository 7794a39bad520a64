import type { SystemBarsLook } from '../../platform/host_api/phone_channel';
import { systemBars } from '../../platform/system_bars';
import type { RouteChange } from '../../toolkit/navigator/navigator';
import { getActiveRoute } from './active_route';

export type StatusbarConfig = SystemBarsLook;

const defaultConfig: StatusbarConfig = { style: 'dark', visible: ['top', 'bottom'] };

/** Gives each page the system bars that its path was registered with, when it comes on top. */
class StatusbarController {
  readonly #configs = new Map<string, StatusbarConfig>();

  addRouteConfig(routePath: string, config = defaultConfig) {
    this.#configs.set(routePath, config);
  }

  /** Names count as a whole: a page with parameters, like a dialog, leaves the bars as they are. */
  observe(change: RouteChange) {
    const config = this.#configs.get(getActiveRoute(change)?.name ?? '');
    if (!config) return;
    systemBars.setStyle(config.style);
    systemBars.setVisible(config.visible);
  }
}

export const statusbarController = new StatusbarController();
