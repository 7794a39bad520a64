import { getUnsentComments } from '../../interactions/comments/unsent_comments';
import { writeComment } from '../../interactions/comments/write_comment';
import { Toast } from '../../ui/toast/toast';
import { commentEventBus } from './comment_event_bus';
import { CommentService } from './comment_service';

/** The gateway knows nobody by name. */
const unknown = '-';

/** Has the user answer a comment on an item. What can't be sent stands in the next box for it. */
export async function sendReply(itemId: string, commentId: string) {
  const unsent = getUnsentComments();
  const message = await writeComment(commentId);
  if (!message) return;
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
    unsent.add(commentId, message);
    Toast.show('评论失败请重试');
  }
}
