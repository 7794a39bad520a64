import type { Comment } from '../../feed/base_item';
import { CommentManager } from '../../interactions/comments/comment_manager';
import { getUnsentComments } from '../../interactions/comments/unsent_comments';
import type { FeedItem } from '../../moments/feed_item';
import { MomentItem } from '../../moments/media/moment_item';
import { Toast } from '../../ui/toast/toast';
import { MomentHandler } from './moment_handler';

const deletedMoment = 51010;

// What members of the family do to a moment. Cards and pages hear of it from the comment manager.

/** Likes the moment, or takes the user's like back. */
export async function likeMoment(moment: FeedItem, isLiked: boolean) {
  // Whoever hears of it may change them, and the card must see the difference.
  const { interactives = [] } = moment.clone();
  const code = isLiked
    ? await CommentManager.unlike(address(moment), interactives)
    : await CommentManager.like(address(moment), interactives);
  tellFailure(code, isLiked ? '取消点赞失败请重试' : '点赞失败请重试');
}

/** Has the user write a comment, or an answer to one. Gives the server's code, if they send it. */
export async function commentMoment(moment: FeedItem, answered?: Comment) {
  const { id = '', comments = [] } = moment;
  const unsent = getUnsentComments();
  const text = await MomentHandler.getUserCommentInput(id, answered);
  if (!text) return undefined;
  const code = await CommentManager.postComment(address(moment), text, answered, comments);
  if (code !== 0 && code !== deletedMoment) unsent.add(id, text);
  tellFailure(code, '评论失败请重试');
  return code;
}

export async function deleteComment(moment: FeedItem, comment: Comment) {
  const code = await CommentManager.deleteComment(address(moment), comment, moment.comments ?? []);
  tellFailure(code, '删除评论失败请重试');
}

/** What the comment manager needs to know of a moment. */
function address({ familyId, id = '' }: FeedItem) {
  const moment = new MomentItem(undefined, id);
  moment.familyId = familyId;
  return moment;
}

function tellFailure(code: number, message: string) {
  if (code !== 0) Toast.show(code === deletedMoment ? '此记录已被删除' : message);
}
