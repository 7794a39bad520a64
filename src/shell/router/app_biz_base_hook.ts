import type { Router } from './router';

/** How a package brings its pages into the app. */
export interface AppBizBaseHook {
  /** Called once, when the app starts. */
  onConfigureRoutes(router: Router): void;
}
