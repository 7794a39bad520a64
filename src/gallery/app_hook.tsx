import type { AppBizBaseHook } from '../shell/router/app_biz_base_hook';
import type { Router } from '../shell/router/router';

/** Pages for developers, which only a host opens: all views of the kit, and long lists. */
export class AppHook implements AppBizBaseHook {
  onConfigureRoutes(router: Router) {
    router.definePages('native', {
      '/flarn/gallery': async () => (await import('./gallery_page')).GalleryPage,
      '/flarn/gallery/list': async () => (await import('./sample_list_page')).SampleListPage,
      '/flarn/gallery/pull': async () => (await import('./pull_sample_page')).PullSamplePage,
    });
  }
}
