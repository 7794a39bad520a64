import { Comment } from '../../feed/base_item';

/** Comments that each know the one which they answer. It is left as it was if that has gone. */
export function linkReplies(all: readonly (Comment | null)[] = []) {
  const comments = all.filter((comment) => comment !== null);
  return comments.map((comment) => {
    const { commentRefId } = comment;
    const answered = commentRefId && comments.find(({ commentId }) => commentId === commentRefId);
    // A copy: two that name each other could never be written again.
    return answered ? Comment.of({ ...comment, replies: [answered] }) : comment;
  });
}
