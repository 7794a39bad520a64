import { EndScrollAction, StartScrollAction } from '../../album_state/album_actions';
import { FeedsStoreInstance } from '../../album_state/feeds_store_instance';
import { PageAlbumStat } from '../../album_state/page_album_stat';
import { notiPermissionManager } from '../../interactions/notifications/noti_permission_manager';
import { scrollNotifications } from '../../toolkit/scroll_notifications';
import { findFamily } from './use_family';

/** Tells the album when a family's timeline scrolls and rests, until the returned function is called. */
export function followScrolling(own: HTMLElement, familyId: string, uid: string) {
  const store = FeedsStoreInstance.getStore();
  return scrollNotifications.subscribe(({ type, scroller }) => {
    if (scroller !== own) return;
    const { scrollTop } = own;
    const family = findFamily(familyId);
    PageAlbumStat.checkStatFeedListScrollScreen(family, scrollTop, innerHeight);
    if (type === 'update') return;
    if (type === 'start') {
      store.dispatch(new StartScrollAction());
      return;
    }
    store.dispatch(new EndScrollAction(scrollTop));
    if (!family) return;
    void notiPermissionManager.checkPermissionAfterScrollScreen(
      uid,
      family,
      scrollTop,
      innerHeight,
    );
  });
}
