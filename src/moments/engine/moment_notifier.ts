import { ChangeNotifier } from '../../platform/change_notifier';
import type { FeedItem } from '../feed_item';
import type { MediaItem } from '../media/media_item';
import type { MomentItem } from '../media/moment_item';
import type { UploadReport } from '../upload/upload_report';
import type { MomentNotice } from './moment_notice';

/** How far the backup of a family is. */
export interface MomentUploadNotifyInfo {
  readonly familyId: string;
  /** Percent. */
  readonly progress: number;
}

interface Event<Code extends number, Data = Record<string, never>> {
  readonly code: Code;
  readonly data: Data;
}

type MomentEvent =
  | Event<1 | 2 | 8 | 9>
  | Event<5, { momentItem: MomentItem; mediaItem: MediaItem; statusData: UploadReport }>
  | Event<11, { notifyInfo: readonly MomentUploadNotifyInfo[] }>
  | Event<12, { momentNotices: readonly MomentNotice[] }>
  | Event<13, { familyId: string; needAnim: boolean }>
  | Event<14, { feedItem: FeedItem; feedItemIndex: number }>
  | Event<15, { momentItem: MomentItem; upload_success: boolean }>
  | Event<16, { familyId: string; active_state: number }>
  | Event<17, { familyId: string; momentId: string }>
  | Event<18, { familyId: string; feedItem: FeedItem }>
  | Event<19, { momentItem: MomentItem; mediaItem: MediaItem; upload_success: boolean }>;

/** Tells the pages what happens to moments and their backup. */
class MomentNotifier extends ChangeNotifier<MomentEvent> {
  /** What belongs to the account that is logged out has to go. */
  onCleanCache() {
    this.notify({ code: 1, data: {} });
  }

  /** The engine works for the account that has logged in. */
  onInitFinish() {
    this.notify({ code: 2, data: {} });
  }

  /** The phone has told something new of a file. */
  onMomentMediaStatusUpdate(
    momentItem: MomentItem,
    mediaItem: MediaItem,
    statusData: UploadReport,
  ) {
    this.notify({ code: 5, data: { momentItem, mediaItem, statusData } });
  }

  /** The timeline has to begin anew from its top. */
  requestCleanData() {
    this.notify({ code: 8, data: {} });
  }

  /** There is more below the timeline's end. */
  loadMoreData() {
    this.notify({ code: 9, data: {} });
  }

  /** Comes each second while files go out. */
  onUploadState(notifyInfo: readonly MomentUploadNotifyInfo[]) {
    this.notify({ code: 11, data: { notifyInfo } });
  }

  onNewMomentReceive(momentNotices: readonly MomentNotice[]) {
    this.notify({ code: 12, data: { momentNotices } });
  }

  /** A family's timeline has to ask for its newest moments. */
  requestList(familyId: string, { needAnim = false } = {}) {
    this.notify({ code: 13, data: { familyId, needAnim } });
  }

  /** The video at that place of the card plays next. */
  onVideoItemShowAutoPlay(feedItem: FeedItem, feedItemIndex: number) {
    this.notify({ code: 14, data: { feedItem, feedItemIndex } });
  }

  /** All files of a moment have their result. */
  onMomentUploadState(momentItem: MomentItem, isSuccess: boolean) {
    this.notify({ code: 15, data: { momentItem, upload_success: isSuccess } });
  }

  /** A family's backup has another state, or has come further. */
  onMomentQueueState(familyId: string, activeState: number) {
    this.notify({ code: 16, data: { familyId, active_state: activeState } });
  }

  onMomentDelete(familyId: string, momentId: string) {
    this.notify({ code: 17, data: { familyId, momentId } });
  }

  onMomentEdit(familyId: string, feedItem: FeedItem) {
    this.notify({ code: 18, data: { familyId, feedItem } });
  }

  onMomentMediaUploadState(momentItem: MomentItem, mediaItem: MediaItem, isSuccess: boolean) {
    this.notify({ code: 19, data: { momentItem, mediaItem, upload_success: isSuccess } });
  }
}

export const momentNotifier = new MomentNotifier();
