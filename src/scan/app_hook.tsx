/*
 * Registers two detection pages as full-screen dialogs; each sits behind a dynamic import, so its
 * module is not loaded until the router calls for that page.
 */
import type { AppBizBaseHook } from '../shell/router/app_biz_base_hook';
import type { Router } from '../shell/router/router';

/** The toolbox for developers of the scan. */
export class AppHook implements AppBizBaseHook {
  onConfigureRoutes(router: Router) {
    router.definePages('cupertinoFullScreenDialog', {
      '/flarn/lastDetectResultPage': async () =>
        (await import('./toolbox/last_detect_result_page')).LastDetectResultPage,
      '/flarn/detectConfigPage': async () =>
        (await import('./toolbox/detect_config_page')).DetectConfigPage,
    });
  }
}
