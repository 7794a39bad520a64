import type { AppBizBaseHook } from '../shell/router/app_biz_base_hook';
import type { Router } from '../shell/router/router';

/** Articles, which only a host opens. */
export class AppHook implements AppBizBaseHook {
  onConfigureRoutes(router: Router) {
    router.definePages('cupertino', {
      '/flarn/article': async () => {
        const { ArticlePage } = await import('./article_page');
        return (urlParams) => <ArticlePage urlParams={urlParams} />;
      },
    });
  }
}
