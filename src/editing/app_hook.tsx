import { newMomentEditor } from '../backup/publish/new_moment_editor';
import { withFamily } from '../backup/with_family';
import type { AppBizBaseHook } from '../shell/router/app_biz_base_hook';
import { type LoadPage, openLatePage } from '../shell/router/late_page';
import type { Router } from '../shell/router/router';
import { momentEditor } from '../timeline/card/edit_moment';
import { appNavigator } from '../toolkit/navigator/app_navigator';
import { slideFromBelow } from '../toolkit/navigator/transitions';

declare module '../shell/router/app_pages' {
  interface AppPages {
    /** With a comment, the user answers that. */
    '/flarn/momentDetailPage': { familyid: string; momentid: string; commentId?: string };
    /** The JSON of a `FamilyItem`. */
    '/flarn/momentEditPage': { family_item: string };
  }
}

/** The published moments, each on a page of its own, and the pages on which moments are edited. */
export class AppHook implements AppBizBaseHook {
  onConfigureRoutes(router: Router) {
    router.definePages('inFromRight', {
      '/flarn/momentDetailPage': async () => {
        const { MomentDetailPage } = await import('./detail/moment_detail_page');
        return ({ familyid = '', momentid = '', commentId }) => (
          <MomentDetailPage familyId={familyid} momentId={momentid} commentId={commentId} />
        );
      },
    });
    router.definePages('cupertinoFullScreenDialog', {
      '/flarn/momentEditPage': async () => {
        const { MomentEditPage } = await import('./pages/moment_edit_page');
        return withFamily(({ familyItem }) => <MomentEditPage familyItem={familyItem} />);
      },
    });

    const open = (name: string, load: LoadPage) =>
      appNavigator.push({
        name,
        view: () => openLatePage(load, {}, router.pageErrorView),
        transition: slideFromBelow,
      });
    newMomentEditor.open = (moments) =>
      open('/flarn/momentEditPage', async () => {
        const { MomentEditPage } = await import('./pages/moment_edit_page');
        return () => <MomentEditPage {...moments} />;
      });
    momentEditor.open = (moment, familyItem) =>
      open('/flarn/feedsEditPage', async () => {
        const { FeedsEditPage } = await import('./pages/feeds_edit_page');
        return () => <FeedsEditPage moment={moment} familyItem={familyItem} />;
      });
  }
}
