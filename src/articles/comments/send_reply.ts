import { CommentSend } from '../../interactions/comments/send_box/comment_send';
import { getUnsentComments } from '../../timeline/card/unsent_comments';
import { Toast } from '../../ui/toast/toast';
import { commentEventBus } from './comment_event_bus';
import { CommentService } from './comment_service';

/** The gateway knows nobody by name. */
const unknown = '-';

/** Has the user answer a comment on an item. What can't be sent stands in the next box for it. */
export async function sendReply(itemId: string, commentId: string) {
  const unsent = getUnsentComments();
  const text = unsent.get(commentId);
  const message = await CommentSend.showSendModal({
    text,
    beforeCommit(message) {
      const hasText = message.trim() !== '';
      if (!hasText) Toast.show('不能发送空消息');
      return hasText;
    },
  });
  if (!message) return;
  // Another one may have failed meanwhile.
  if (unsent.get(commentId) === text) unsent.delete(commentId);
  try {
    const item = await new CommentService().send({
      itemId,
      commentId,
      message,
      userId: unknown,
      userName: unknown,
      userImage: unknown,
    });
    commentEventBus.notify({ itemId, item });
  } catch (error) {
    console.info(error);
    const earlier = unsent.get(commentId);
    unsent.set(commentId, earlier ? `${earlier}\n${message}` : message);
    Toast.show('评论失败请重试');
  }
}
