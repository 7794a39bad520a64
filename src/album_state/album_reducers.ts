/*
 * Computes the album's next state from each action, without side effects. Whatever touches the
 * families or the wish for a tab ends in `settleFront`, which decides on the tab in front.
 * Whatever touches cards, scrolling or the network leads to `playNextMedia` when a video may
 * start. Reducers return the very same state or map where nothing changes, and the middleware
 * relies on that to skip writing.
 */
import { FamilyData } from '../family/family_item';
import { getFamilies } from '../family/get_families';
import { newMomentNotice } from '../moments/engine/moment_notice';
import type { FeedItem } from '../moments/feed_item';
import { type Reducer, reduce } from '../toolkit/store';
import {
  CardAppearAction,
  CardDisappearAction,
  ChangeNetworkAction,
  CleanFamilyAction,
  CleanUnreadMsgAction,
  CreateFamilyAction,
  EndScrollAction,
  InitUnreadMsgAction,
  NewMomentNoticeAction,
  PlayNextAction,
  QuitFamilyAction,
  ReceiveUnreadMsgAction,
  StartScrollAction,
  SwitchFamilyAction,
  UpdateFamilyAction,
} from './album_actions';
import { initialAlbumState, type MomentFeedsState, UnreadItem } from './album_state';
import { addTabId, getTabIds } from './album_tabs';
import { getCardId, playNextMedia, stopMedia } from './play_next_media';

/**
 * Counted for each family on its own, so cards of a neighbouring tab don't push out those in
 * front.
 */
const maxVisibleItems = 3;

/** What each action makes of the album's state. */
export const albumReducers: Reducer<MomentFeedsState>[] = [
  // Families
  reduce(UpdateFamilyAction, (state, { familyData }) => settleFront({ ...state, familyData })),
  reduce(QuitFamilyAction, (state, { familyId }) => {
    // If no list has come yet, `familyData` stays undefined instead of becoming an empty list.
    const data = getFamilies(state.familyData).filter((family) => family.familyId !== familyId);
    return settleFront({ ...state, familyData: state.familyData && FamilyData.of({ data }) });
  }),
  reduce(CreateFamilyAction, (state, { uid }) =>
    settleFront({ ...state, awaitedFamily: { createdBy: uid } }),
  ),
  reduce(SwitchFamilyAction, (state, { familyId }) =>
    settleFront({ ...state, awaitedFamily: { familyId } }),
  ),
  reduce(CleanFamilyAction, ({ isOnWifi }) => ({ ...initialAlbumState, isOnWifi })),

  // What the user has not seen
  reduce(InitUnreadMsgAction, (state, { unreadItemMap }) => ({
    ...state,
    familyFlowUnreadMsg: unreadItemMap,
  })),
  reduce(ReceiveUnreadMsgAction, (state, { familyId, unreadCount, userAvatar }) =>
    changeUnread(state, familyId, { unreadCount, userAvatar }),
  ),
  reduce(CleanUnreadMsgAction, (state, { familyId, unreadType }) => {
    // A family without an item counts as seen, and the state comes back as it is.
    const { unreadCount, hasNewMoment } = state.familyFlowUnreadMsg.get(familyId) ?? {};
    if (unreadType === 'MOMENT') {
      return hasNewMoment ? changeUnread(state, familyId, { hasNewMoment: false }) : state;
    }
    return unreadCount ? changeUnread(state, familyId, { unreadCount: 0 }) : state;
  }),
  reduce(NewMomentNoticeAction, (state, { momentNotices }) =>
    momentNotices
      .filter(({ noticeType, posId }) => noticeType === newMomentNotice.noticeType && posId)
      .reduce((all, { posId = '' }) => {
        // The user looks at the family in front. After a week away there are hundreds of notices.
        const isKnown = posId === all.activeId || all.familyFlowUnreadMsg.get(posId)?.hasNewMoment;
        // With "a" in front and notices for "a", "b" and "b", only the first one for "b" copies
        // the map.
        return isKnown ? all : changeUnread(all, posId, { hasNewMoment: true });
      }, state),
  ),

  // Videos that play by themselves
  reduce(ChangeNetworkAction, (state, { isOnWifi }) =>
    playNextMedia({ ...state, isOnWifi, lastPlayedIndex: new Map() }),
  ),
  reduce(StartScrollAction, (state) => ({ ...state, isScrolling: true })),
  reduce(EndScrollAction, (state) => {
    const resting = { ...state, isScrolling: false };
    // A video that went on during the scroll keeps playing. Only if none is left does the end of
    // the scroll start the next one.
    return state.playingItem ? resting : playNextMedia(resting);
  }),
  reduce(CardAppearAction, (state, { feedItem }) => {
    const shown = addCard(state, feedItem);
    const { activeId, autoPlay } = state;
    // A card of a family behind the front is kept for later, but doesn't use up the automatic
    // start.
    if (autoPlay === 'done' || feedItem.familyId !== activeId) return shown;
    // "firstCard" is spent even if this card has no video, so the second card then starts nothing
    // until a rest. "firstVideo" is passed on as it is, so a card of photos leaves the chance to
    // the next one.
    return playNextMedia(autoPlay === 'firstCard' ? { ...shown, autoPlay: 'done' } : shown);
  }),
  reduce(CardDisappearAction, (state, { feedItem }) => {
    const left = dropCard(state, feedItem);
    // Only the loss of the playing card starts another video. If a different card goes, what plays
    // is not disturbed.
    return state.playingItem && !left.playingItem ? playNextMedia(left) : left;
  }),
  reduce(PlayNextAction, playNextMedia),
];

/** Shows the awaited tab if it is there, or the first family if the tab in front has gone. */
function settleFront(state: MomentFeedsState): MomentFeedsState {
  const awaitedId = findAwaited(state);
  // The wish is dropped once it is fulfilled. Otherwise each later update would pull the user back
  // to that tab.
  if (awaitedId) return bringToFront({ ...state, awaitedFamily: undefined }, awaitedId);
  const tabIds = getTabIds(state.familyData);
  if (state.activeId && tabIds.includes(state.activeId)) return state;
  return bringToFront(
    state,
    tabIds.find((id) => id !== addTabId),
  );
}

function findAwaited({ familyData, awaitedFamily }: MomentFeedsState) {
  if (!awaitedFamily) return undefined;
  if ('createdBy' in awaitedFamily) {
    return familyData?.getMyCreatedFamily(awaitedFamily.createdBy)?.familyId;
  }
  // Looks among the tabs rather than the families, so that the add tab can be awaited as well.
  return getTabIds(familyData).find((id) => id === awaitedFamily.familyId);
}

/** Its videos begin anew. */
function bringToFront(state: MomentFeedsState, activeId: string | undefined): MomentFeedsState {
  // An update that leaves the front as it is must not restart the video that plays there.
  if (activeId === state.activeId) return state;
  return playNextMedia({
    ...state,
    activeId,
    isScrolling: false,
    lastPlayedIndex: new Map(),
    autoPlay: state.activeId ? 'firstVideo' : state.autoPlay,
  });
}

function changeUnread(
  state: MomentFeedsState,
  familyId: string,
  changes: Partial<UnreadItem>,
): MomentFeedsState {
  const items = state.familyFlowUnreadMsg;
  const none = { familyId, unreadCount: 0, userAvatar: '', hasNewMoment: false };
  // The order matters: defaults, then what is known, then the changes. A count of 5 with new
  // moments, changed to a count of 2, keeps its new moments.
  const item = UnreadItem.of({ ...none, ...items.get(familyId), ...changes });
  // A new map, because the middleware compares maps by identity to see whether there is something
  // to save.
  return { ...state, familyFlowUnreadMsg: new Map(items).set(familyId, item) };
}

function addCard(state: MomentFeedsState, item: FeedItem): MomentFeedsState {
  const index = state.visibleItems.findIndex(({ id }) => id === item.id);
  // The card keeps its place, so a replaced one doesn't become the newest and outlive cards that
  // came after it.
  if (index >= 0) return { ...state, visibleItems: state.visibleItems.with(index, item) };
  const visibleItems = [...state.visibleItems, item];
  const [first, ...others] = visibleItems.filter(({ familyId }) => familyId === item.familyId);
  const added = { ...state, visibleItems };
  // With "a1 a2 a3" in sight, "a4" makes three others after the first, and "a1" is dropped.
  return first && others.length >= maxVisibleItems ? dropCard(added, first) : added;
}

function dropCard(state: MomentFeedsState, item: FeedItem): MomentFeedsState {
  const visibleItems = state.visibleItems.filter(({ id }) => id !== item.id);
  // A card pushed out by newer ones still disappears later on. By then it isn't in the list, and
  // nothing changes.
  if (visibleItems.length === state.visibleItems.length) return state;
  const lastPlayedIndex = new Map(state.lastPlayedIndex);
  // If the card comes back into sight, its videos start from the first one again.
  lastPlayedIndex.delete(getCardId(item));
  const left = { ...state, visibleItems, lastPlayedIndex };
  // Stops without looking for a successor, which is up to the caller: `CardDisappearAction` picks
  // one, `addCard` doesn't.
  return state.playingItem?.id === item.id ? stopMedia(left) : left;
}
