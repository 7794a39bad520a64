import { MomentEvent, momentNotifier } from '../moments/engine/moment_notifier';
import { LoggedOutError, zqAccountPlugin } from '../shell/plugins/zq_account_plugin';
import type { AppBizBaseHook } from '../shell/router/app_biz_base_hook';
import type { Router } from '../shell/router/router';
import { loadCode } from '../toolkit/load_code';

declare module '../shell/router/app_pages' {
  interface AppPages {
    /** Without the ids of moments, parted by commas, it shows what others have published long after its date. */
    '/flarn/momentGalleryPage': { family_id: string; moment_list?: string };
    '/flarn/noticeListPage': { familyId: string };
  }
}

/** The moments of others, and their likes and comments with the notices of them, which work for the same account as the moments. */
export class AppHook implements AppBizBaseHook {
  onConfigureRoutes(router: Router) {
    router.definePages('cupertinoFullScreenDialog', {
      '/flarn/momentGalleryPage': async () =>
        (await import('./history/moment_gallery')).MomentGallery,
      '/flarn/noticeListPage': async () =>
        (await import('./messages/notice_list_page')).NoticeListPage,
    });
    momentNotifier.subscribe(({ code }) => {
      if (code === MomentEvent.ON_INIT_FINISH) void connectComments();
    });
  }
}

async function connectComments() {
  const { CommentManager } = await loadCode(() => import('./comments/comment_manager'));
  try {
    const { uid = '' } = await zqAccountPlugin.currentAccountInfo();
    await CommentManager.setConfig(uid);
  } catch (error) {
    if (!(error instanceof LoggedOutError)) throw error;
  }
}
