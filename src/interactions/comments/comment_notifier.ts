import type { Comment, Interactive } from '../../feed/base_item';
import type { MomentItem } from '../../moments/media/moment_item';
import { type ChangeEvent, ChangeNotifier } from '../../platform/change_notifier';
import type { UnreadCount } from './comment_fetcher';

export type LikeType = 'LIKE' | 'DISLIKE';
export type Interactives = (Interactive | null)[];
export type Comments = (Comment | null)[];

/** What the notifier tells. */
export const CommentEvent = {
  ON_LIKE_UPDATE: 0,
  ON_COMMENT_UPDATE: 1,
  ON_UNREAD_UPDATE: 2,
  ON_BEFORE_LIKE_UPDATE: 3,
} as const;

type Event<Name extends keyof typeof CommentEvent, Data> = ChangeEvent<
  Data,
  (typeof CommentEvent)[Name]
>;

type CommentChange =
  | Event<
      'ON_LIKE_UPDATE',
      { momentItem: MomentItem; interactives: Interactives; actionTime?: number }
    >
  | Event<'ON_COMMENT_UPDATE', { momentItem: MomentItem; comments: Comments; actionTime?: number }>
  | Event<'ON_UNREAD_UPDATE', { familyId: string } & UnreadCountData>
  | Event<
      'ON_BEFORE_LIKE_UPDATE',
      { momentItem: MomentItem; interactives?: Interactives; type: LikeType }
    >;

/** Whom the newest notice is from, and how many nobody has read. */
interface UnreadCountData {
  unReadCount?: number;
  userId?: string;
  userName?: string;
  userImage?: string;
}

/** Tells cards and pages how moments are liked and commented. */
export class CommentNotifier extends ChangeNotifier<CommentChange> {
  /** The likes to show. */
  onLikeStatusUpdate(momentItem: MomentItem, interactives: Interactives, actionTime?: number) {
    this.notify({
      code: CommentEvent.ON_LIKE_UPDATE,
      data: { momentItem, interactives, actionTime },
    });
  }

  /** The comments to show. */
  onCommentStatusUpdate(momentItem: MomentItem, comments: Comments, actionTime?: number) {
    this.notify({
      code: CommentEvent.ON_COMMENT_UPDATE,
      data: { momentItem, comments, actionTime },
    });
  }

  onUnreadStatusUpdate(familyId: string, count: UnreadCount) {
    const { unreadCount, fromUserId, fromUserNickName, fromUserAvatar } = count;
    this.notify({
      code: CommentEvent.ON_UNREAD_UPDATE,
      data: {
        familyId,
        unReadCount: unreadCount,
        userId: fromUserId,
        userName: fromUserNickName,
        userImage: fromUserAvatar,
      },
    });
  }

  /** The user has just tapped. Who listens may change the list, to show it at once. */
  onBeforeLikeStatusUpdate(
    momentItem: MomentItem,
    interactives: Interactives | undefined,
    type: LikeType,
  ) {
    this.notify({
      code: CommentEvent.ON_BEFORE_LIKE_UPDATE,
      data: { momentItem, interactives, type },
    });
  }
}
