/*
 * Stacks three independent pieces above a family's feed: the banner of the message center, a
 * button with the unread count, and a tip that an event switches on. Each reads its own source
 * through useChanges, so it renders again by itself. The banner's quit action and the button's
 * click write back to those same sources, which is how a handled notice leaves the header without
 * any state being passed between the pieces.
 */
import { useEffect, useState } from 'react';
import { CleanUnreadMsgAction } from '../../album_state/album_actions';
import { FeedsStoreInstance } from '../../album_state/feeds_store_instance';
import { PageAlbumStat } from '../../album_state/page_album_stat';
import { findPicture } from '../../feed/cards/find_picture';
import { UserIcon } from '../../feed/cards/user_icon';
import { useFeedList } from '../../feed/list/feed_list_context';
import { messageCenter } from '../../interactions/messages/message_center';
import { eventBus } from '../../shell/events/event_bus';
import { appRouter } from '../../shell/router/router';
import { useChanges } from '../../toolkit/use_changes';
import styles from './header_moment_flow.module.css';
import { ListHeaderTips } from './list_header_tips';
import { findFamily } from './use_family';

const { messageNotifier } = messageCenter;

/** How long the user is told who sees the moments, in milliseconds. */
const tipTime = 20_000;

/** What lies above a family's moments: a banner, what is unread, and sometimes a tip. */
export function HeaderMomentFlow({ familyId }: { familyId: string }) {
  const [hasTip, setTip] = useState(false);
  const { store } = useFeedList().list;
  // The tip speaks of the moments below it, so an empty list hides it. Its timer runs on
  // regardless.
  const isEmpty = useChanges(store, () => store.state.items.length === 0);
  useEffect(() => eventBus.on('EVENT_VOG_PLAY_HEADER_ANIMATION', () => setTip(true)), []);
  useEffect(() => {
    // A second event while the tip shows sets the same true again. The effect then doesn't rerun,
    // and the running 20 seconds are not extended.
    if (!hasTip) return;
    const timer = setTimeout(() => setTip(false), tipTime);
    return () => clearTimeout(timer);
  }, [hasTip]);
  return (
    <>
      <Banner familyId={familyId} />
      <UnreadNotices familyId={familyId} />
      {hasTip && !isEmpty && <ListHeaderTips />}
    </>
  );
}

function Banner({ familyId }: { familyId: string }) {
  const banner = useChanges(messageNotifier, () => messageCenter.currentMessageWidget(familyId));

  useEffect(() => {
    PageAlbumStat.statNoticeCenterItemExpose(findFamily(familyId), banner?.baseItem);
    // The listener belongs to this one banner object, so a new banner has to get its own. The
    // notice is popped before the update is announced, because the announcement makes each header
    // read its current banner again.
    banner?.addQuitActionListener((notice, isActionUsed) => {
      PageAlbumStat.statNoticeCenterItemClick(findFamily(familyId), notice, isActionUsed);
      messageCenter.popMessage(notice);
      // Other families may show it, too.
      messageNotifier.onMessageUpdate();
    });
  }, [familyId, banner]);

  return banner?.build();
}

function UnreadNotices({ familyId }: { familyId: string }) {
  const store = FeedsStoreInstance.getStore();
  const item = useChanges(store, () => store.state.familyFlowUnreadMsg.get(familyId));
  // A family without an entry counts as 0 unread. The effect below still reports that 0, while the
  // button is left out.
  const { unreadCount = 0, userAvatar } = item ?? {};
  useEffect(
    () => PageAlbumStat.statUnreadNoticeExpose(findFamily(familyId), unreadCount),
    [familyId, unreadCount],
  );

  const open = () => {
    store.dispatch(new CleanUnreadMsgAction(familyId, 'INTERACTIVE'));
    appRouter.pushWithParams('/flarn/noticeListPage', { familyId });
    PageAlbumStat.statUnreadNoticeClick(findFamily(familyId));
  };

  if (unreadCount <= 0) return null;
  return (
    <button type="button" className={styles.unread} onClick={open}>
      <UserIcon size={30} {...findPicture(userAvatar)} />
      {unreadCount}条新消息
    </button>
  );
}
