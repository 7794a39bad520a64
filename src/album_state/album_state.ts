import type { FamilyData } from '../family/family_item';
import type { FeedItem } from '../moments/feed_item';
import { flag, integer, record, text } from '../toolkit/record';

/** What the user has not seen of a family. Each change gives another item. */
export class UnreadItem extends record({
  familyId: text('familyId'),
  unreadCount: integer('unreadCount'), // likes and comments
  userAvatar: text('userAvatar'), // of whoever has sent the latest
  hasNewMoment: flag('hasNewMoment'), // from another member
}) {}

/** A family that isn't in the list yet, by its id or by the user who has just created it. */
type AwaitedFamily = { readonly familyId: string } | { readonly createdBy: string };

/** What the tabs of the album, their timelines and their cards share. */
export interface MomentFeedsState {
  readonly familyData?: FamilyData;
  /** The tab in front: the id of its family, or `addTabId`. Whatever the user does, happens there. */
  readonly activeId?: string;
  /** Comes to the front as soon as it is there. */
  readonly awaitedFamily?: AwaitedFamily;
  /** By the ids of the families. */
  readonly familyFlowUnreadMsg: ReadonlyMap<string, UnreadItem>;

  // Videos that play by themselves, one at a time. A like replaces a card, so they go by its id.

  readonly isOnWifi: boolean;
  readonly isScrolling: boolean;
  /** The newest three cards of each family that are in sight, in the order in which they appeared. */
  readonly visibleItems: readonly FeedItem[];
  readonly playingItem?: FeedItem;
  /** The video's place among the medias of its card, -1 while none plays. */
  readonly playingIndex: number;
  /** The place of the last video that has played, by the ids of the cards in sight. */
  readonly lastPlayedIndex: ReadonlyMap<string, number>;
  /**
   * Which card starts a video by appearing: the first one after the start, the first one with a video
   * in a family that has come to the front, or none any more.
   */
  readonly autoPlay: 'firstCard' | 'firstVideo' | 'done';
}

export const initialAlbumState: MomentFeedsState = {
  familyFlowUnreadMsg: new Map(),
  isOnWifi: false,
  isScrolling: false,
  visibleItems: [],
  playingIndex: -1,
  lastPlayedIndex: new Map(),
  autoPlay: 'firstCard',
};
