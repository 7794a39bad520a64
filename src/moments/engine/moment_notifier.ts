import { type ChangeEvent, ChangeNotifier } from '../../platform/change_notifier';
import type { FeedItem } from '../feed_item';
import type { MediaItem } from '../media/media_item';
import type { MomentItem } from '../media/moment_item';
import type { QueueState } from '../queue/queue_state';
import type { UploadReport } from '../upload/upload_report';
import type { MomentNotice } from './moment_notice';

/** How far the backup of a family is. */
export interface MomentUploadNotifyInfo {
  readonly familyId: string;
  /** Percent. */
  readonly progress: number;
}

/** What the notifier tells, each called after the method that does so. */
export const MomentEvent = {
  ON_CLEAN_CACHE: 1,
  ON_INIT_FINISH: 2,
  ON_MOMENT_MEDIA_STATUS_UPDATE: 5,
  REQUEST_CLEAN_DATA: 8,
  LOAD_MORE_DATA: 9,
  ON_UPLOAD_STATE: 11,
  ON_NEW_MOMENT_RECEIVE: 12,
  REQUEST_LIST: 13,
  ON_VIDEO_ITEM_SHOW_AUTO_PLAY: 14,
  ON_MOMENT_UPLOAD_STATE: 15,
  ON_MOMENT_QUEUE_STATE: 16,
  ON_MOMENT_DELETE: 17,
  ON_MOMENT_EDIT: 18,
  ON_MOMENT_MEDIA_UPLOAD_STATE: 19,
} as const;

type Event<Name extends keyof typeof MomentEvent, Data = Record<string, never>> = ChangeEvent<
  Data,
  (typeof MomentEvent)[Name]
>;

type MomentChange =
  | Event<'ON_CLEAN_CACHE' | 'ON_INIT_FINISH' | 'REQUEST_CLEAN_DATA' | 'LOAD_MORE_DATA'>
  | Event<
      'ON_MOMENT_MEDIA_STATUS_UPDATE',
      { momentItem: MomentItem; mediaItem: MediaItem; statusData: UploadReport }
    >
  | Event<'ON_UPLOAD_STATE', { notifyInfo: readonly MomentUploadNotifyInfo[] }>
  | Event<'ON_NEW_MOMENT_RECEIVE', { momentNotices: readonly MomentNotice[] }>
  | Event<'REQUEST_LIST', { familyId: string; needAnim: boolean }>
  | Event<'ON_VIDEO_ITEM_SHOW_AUTO_PLAY', { feedItem: FeedItem; feedItemIndex: number }>
  | Event<'ON_MOMENT_UPLOAD_STATE', { momentItem: MomentItem; upload_success: boolean }>
  | Event<'ON_MOMENT_QUEUE_STATE', { familyId: string; active_state: QueueState }>
  | Event<'ON_MOMENT_DELETE', { familyId: string; momentId: string }>
  | Event<'ON_MOMENT_EDIT', { familyId: string; feedItem: FeedItem }>
  | Event<
      'ON_MOMENT_MEDIA_UPLOAD_STATE',
      { momentItem: MomentItem; mediaItem: MediaItem; upload_success: boolean }
    >;

/** Tells the pages what happens to moments and their backup. */
class MomentNotifier extends ChangeNotifier<MomentChange> {
  /** What belongs to the account that is logged out has to go. */
  onCleanCache() {
    this.notify({ code: MomentEvent.ON_CLEAN_CACHE, data: {} });
  }

  /** The engine works for the account that has logged in. */
  onInitFinish() {
    this.notify({ code: MomentEvent.ON_INIT_FINISH, data: {} });
  }

  /** The phone has told something new of a file. */
  onMomentMediaStatusUpdate(
    momentItem: MomentItem,
    mediaItem: MediaItem,
    statusData: UploadReport,
  ) {
    this.notify({
      code: MomentEvent.ON_MOMENT_MEDIA_STATUS_UPDATE,
      data: { momentItem, mediaItem, statusData },
    });
  }

  /** The timeline has to begin anew from its top. */
  requestCleanData() {
    this.notify({ code: MomentEvent.REQUEST_CLEAN_DATA, data: {} });
  }

  /** There is more below the timeline's end. */
  loadMoreData() {
    this.notify({ code: MomentEvent.LOAD_MORE_DATA, data: {} });
  }

  /** Comes each second while files go out. */
  onUploadState(notifyInfo: readonly MomentUploadNotifyInfo[]) {
    this.notify({ code: MomentEvent.ON_UPLOAD_STATE, data: { notifyInfo } });
  }

  onNewMomentReceive(momentNotices: readonly MomentNotice[]) {
    this.notify({ code: MomentEvent.ON_NEW_MOMENT_RECEIVE, data: { momentNotices } });
  }

  /** A family's timeline has to ask for its newest moments. */
  requestList(familyId: string, { needAnim = false } = {}) {
    this.notify({ code: MomentEvent.REQUEST_LIST, data: { familyId, needAnim } });
  }

  /** The video at that place of the card plays next. */
  onVideoItemShowAutoPlay(feedItem: FeedItem, feedItemIndex: number) {
    this.notify({
      code: MomentEvent.ON_VIDEO_ITEM_SHOW_AUTO_PLAY,
      data: { feedItem, feedItemIndex },
    });
  }

  /** All files of a moment have their result. */
  onMomentUploadState(momentItem: MomentItem, isSuccess: boolean) {
    this.notify({
      code: MomentEvent.ON_MOMENT_UPLOAD_STATE,
      data: { momentItem, upload_success: isSuccess },
    });
  }

  /** A family's backup has another state, or has come further. */
  onMomentQueueState(familyId: string, activeState: QueueState) {
    this.notify({
      code: MomentEvent.ON_MOMENT_QUEUE_STATE,
      data: { familyId, active_state: activeState },
    });
  }

  onMomentDelete(familyId: string, momentId: string) {
    this.notify({ code: MomentEvent.ON_MOMENT_DELETE, data: { familyId, momentId } });
  }

  onMomentEdit(familyId: string, feedItem: FeedItem) {
    this.notify({ code: MomentEvent.ON_MOMENT_EDIT, data: { familyId, feedItem } });
  }

  onMomentMediaUploadState(momentItem: MomentItem, mediaItem: MediaItem, isSuccess: boolean) {
    this.notify({
      code: MomentEvent.ON_MOMENT_MEDIA_UPLOAD_STATE,
      data: { momentItem, mediaItem, upload_success: isSuccess },
    });
  }
}

export const momentNotifier = new MomentNotifier();
