import type { FamilyData } from '../family/family_item';
import type { MomentNotice } from '../moments/engine/moment_notice';
import type { FeedItem } from '../moments/feed_item';
import type { UnreadItem } from './album_state';

// ---- Families ----

/** There is another list of the user's families. */
export class UpdateFamilyAction {
  constructor(readonly familyData: FamilyData) {}
}

/** The user has left a family. */
export class QuitFamilyAction {
  constructor(readonly familyId: string) {}
}

/** The user has created a family, which the list may not have yet. */
export class CreateFamilyAction {
  constructor(readonly uid: string) {}
}

/** Brings a tab to the front, also one that is yet to come. */
export class SwitchFamilyAction {
  constructor(readonly familyId: string) {}
}

/** Another account, or none: nothing of the old one stays. */
export class CleanFamilyAction {}

// ---- What the user has not seen ----

/** Reads what the last start has left. */
export class LoadUnreadMsgAction {}

/** That has been read. */
export class InitUnreadMsgAction {
  constructor(readonly unreadItemMap: ReadonlyMap<string, UnreadItem>) {}
}

/** The server has counted likes and comments. */
export class ReceiveUnreadMsgAction {
  constructor(
    readonly familyId: string,
    readonly unreadCount: number,
    readonly userAvatar: string,
  ) {}
}

/** The user has seen the family's new moments, or its likes and comments. */
export class CleanUnreadMsgAction {
  constructor(
    readonly familyId: string,
    readonly unreadType: 'MOMENT' | 'INTERACTIVE',
  ) {}
}

export class NewMomentNoticeAction {
  constructor(readonly momentNotices: readonly MomentNotice[]) {}
}

// ---- Videos that play by themselves ----

export class ChangeNetworkAction {
  constructor(readonly isOnWifi: boolean) {}
}

export class StartScrollAction {}

export class EndScrollAction {
  /** How far down the list now is, in pixels. */
  constructor(readonly offset: number) {}
}

export class CardAppearAction {
  constructor(readonly feedItem: FeedItem) {}
}

/** The card has left the screen, or the list. */
export class CardDisappearAction {
  constructor(readonly feedItem: FeedItem) {}
}

/** A video has ended, or has had its time. */
export class PlayNextAction {}
