/*
 * Ties the article path to its parameters by extending AppPages, and registers a loader that
 * imports the page's code on demand, so the start doesn't carry it.
 */
import type { AppBizBaseHook } from '../shell/router/app_biz_base_hook';
import type { Router } from '../shell/router/router';

declare module '../shell/router/app_pages' {
  interface AppPages {
    '/flarn/article': { id: string };
  }
}

/** Articles, which only a host opens. */
export class AppHook implements AppBizBaseHook {
  onConfigureRoutes(router: Router) {
    router.definePages('cupertino', {
      '/flarn/article': async () => {
        const { ArticlePage } = await import('./article_page');
        return (params) => <ArticlePage {...params} />;
      },
    });
  }
}
