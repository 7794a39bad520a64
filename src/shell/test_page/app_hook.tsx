import type { AppBizBaseHook } from '../router/app_biz_base_hook';
import type { Handler, Router } from '../router/router';

const testPageHandler: Handler = {
  async handlerFunc() {
    const { TestPage } = await import('./test_page');
    return <TestPage />;
  },
};

export class AppHook implements AppBizBaseHook {
  onConfigureRoutes(router: Router) {
    router.define('/native/test/page1', { handler: testPageHandler });
    router.define('/flarn/flarnPage', { handler: testPageHandler });
  }
}
