import type { AppBizBaseHook } from '../shell/router/app_biz_base_hook';
import type { Router } from '../shell/router/router';

/** Pages for developers, which only a host opens: all views of the kit, and a long list. */
export class AppHook implements AppBizBaseHook {
  onConfigureRoutes(router: Router) {
    router.define('/flarn/gallery', {
      handler: {
        async handlerFunc() {
          const { GalleryPage } = await import('./gallery_page');
          return <GalleryPage />;
        },
      },
      transitionType: 'native',
    });
    router.define('/flarn/gallery/list', {
      handler: {
        async handlerFunc() {
          const { SampleListPage } = await import('./sample_list_page');
          return <SampleListPage />;
        },
      },
      transitionType: 'native',
    });
  }
}
