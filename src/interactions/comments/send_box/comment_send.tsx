import { showBottomSheet } from '../../../ui/dialog/show_bottom_sheet';
import { CommentSendModal, type CommentSendModalProps } from './comment_send_modal';

export const CommentSend = {
  /** Has the user write a comment. Gives nothing when they leave. */
  showSendModal: (options: Omit<CommentSendModalProps, 'onCommit'> = {}) =>
    showBottomSheet<string>('评论', (route) => (
      <CommentSendModal {...options} onCommit={(message) => route.close(message)} />
    )).result,
};
