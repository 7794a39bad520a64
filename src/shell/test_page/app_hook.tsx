/*
 * Registers two paths for the same page, whose module is not imported here until the shared loader
 * is called.
 */
import type { AppBizBaseHook } from '../router/app_biz_base_hook';
import type { Router } from '../router/router';

const loadTestPage = async () => (await import('./test_page')).TestPage;

export class AppHook implements AppBizBaseHook {
  onConfigureRoutes(router: Router) {
    router.definePages('cupertinoFullScreenDialog', {
      '/native/test/page1': loadTestPage,
      '/flarn/flarnPage': loadTestPage,
    });
  }
}
