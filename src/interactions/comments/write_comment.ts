import { Toast } from '../../ui/toast/toast';
import { CommentSend } from './send_box/comment_send';
import type { CommentSendModalProps } from './send_box/comment_send_modal';
import { getUnsentComments } from './unsent_comments';

type WriteOptions = Omit<CommentSendModalProps, 'text' | 'beforeCommit' | 'onCommit'>;

/**
 * Has the user write a comment on what has that id. The box begins with what could not be sent, and
 * takes no empty one. Gives nothing when they leave.
 */
export async function writeComment(id: string, options?: WriteOptions) {
  const unsent = getUnsentComments();
  const text = unsent.get(id);
  const message = await CommentSend.showSendModal({
    ...options,
    text,
    beforeCommit(message) {
      const hasText = message.trim() !== '';
      if (!hasText) Toast.show('不能发送空消息');
      return hasText;
    },
  });
  // Another one may have failed meanwhile.
  if (message && unsent.get(id) === text) unsent.delete(id);
  return message;
}
