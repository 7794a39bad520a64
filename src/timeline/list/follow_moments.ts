import type { FeedController } from '../../feed/list/feed_controller';
import { MomentControllerManager } from '../../moments/cards/moment_controller_manager';
import { MomentEvent, momentNotifier } from '../../moments/engine/moment_notifier';
import { lifecycle } from '../../platform/lifecycle';

/** How old the newest card may be when the user comes back to the app, in milliseconds. */
const maxAge = 30 * 60_000;

/** Keeps a family's list up to date until the returned function is called. */
export function followMoments(familyId: string, controller: FeedController) {
  // Nobody waits for it, so a failure needs no words.
  const refreshQuietly = () => controller.refreshByCustomParameters({}, { auto: true });

  const endings = [
    momentNotifier.subscribe(({ code, data }) => {
      if (code === MomentEvent.ON_CLEAN_CACHE) controller.clean();
      else if (code === MomentEvent.REQUEST_CLEAN_DATA) {
        void MomentControllerManager.requestCleanData(familyId);
      } else if (code === MomentEvent.LOAD_MORE_DATA) controller.loadmore();
      else if (code === MomentEvent.REQUEST_LIST && data.familyId === familyId) {
        if (data.needAnim) controller.refresh();
        else refreshQuietly();
      }
    }),
    lifecycle.subscribe((state) => {
      if (state !== 'resumed') return;
      controller.getTopItem((item) => {
        if (Date.now() - (item?.recoTime ?? 0) >= maxAge) refreshQuietly();
      });
    }),
  ];
  return () => {
    for (const end of endings) end();
  };
}
