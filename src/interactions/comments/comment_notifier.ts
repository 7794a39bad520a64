import type { Comment, Interactive } from '../../feed/base_item';
import type { MomentItem } from '../../moments/media/moment_item';
import { ChangeNotifier } from '../../platform/change_notifier';
import type { UnreadCount } from './comment_fetcher';

export type LikeType = 'LIKE' | 'DISLIKE';
export type Interactives = (Interactive | null)[];
export type Comments = (Comment | null)[];

interface Event<Code extends number, Data> {
  readonly code: Code;
  readonly data: Data;
}

type CommentEvent =
  | Event<0, { momentItem: MomentItem; interactives: Interactives; actionTime?: number }>
  | Event<1, { momentItem: MomentItem; comments: Comments; actionTime?: number }>
  | Event<2, { familyId: string } & UnreadCountData>
  | Event<3, { momentItem: MomentItem; interactives?: Interactives; type: LikeType }>;

/** Whom the newest notice is from, and how many nobody has read. */
interface UnreadCountData {
  unReadCount?: number;
  userId?: string;
  userName?: string;
  userImage?: string;
}

/** Tells cards and pages how moments are liked and commented. */
export class CommentNotifier extends ChangeNotifier<CommentEvent> {
  /** The likes to show. */
  onLikeStatusUpdate(momentItem: MomentItem, interactives: Interactives, actionTime?: number) {
    this.notify({ code: 0, data: { momentItem, interactives, actionTime } });
  }

  /** The comments to show. */
  onCommentStatusUpdate(momentItem: MomentItem, comments: Comments, actionTime?: number) {
    this.notify({ code: 1, data: { momentItem, comments, actionTime } });
  }

  onUnreadStatusUpdate(familyId: string, count: UnreadCount) {
    const { unreadCount, fromUserId, fromUserNickName, fromUserAvatar } = count;
    this.notify({
      code: 2,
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
    this.notify({ code: 3, data: { momentItem, interactives, type } });
  }
}
