import { ChangeNotifier } from '../../platform/change_notifier';
import type { CommentItem, ReplyItem } from './comment_records';

/** The user has sent a comment, or an answer to one. */
interface CommentBusSendEvent {
  readonly itemId: string;
  readonly item: CommentItem | ReplyItem;
}

/** Tells the lists of comments what has been sent. */
export const commentEventBus = new ChangeNotifier<CommentBusSendEvent>();
