import { flag, integer, item, items, record, text, texts } from '../../toolkit/record';

/** Stands for the name of whoever answers a comment, as long as answers have no account. */
export const unknownUserName = '待接入账号';

/** What the gateway knows of whoever has written a comment. */
export class CommentAccount extends record({
  isWeMedia: flag('is_we_media'),
  accountType: text('account_type'),
  authentication: text('authentication'),
  master: text('master'),
  medals: texts('medals'),
}) {}

/** What writers add to a comment for their own app. */
export class CommentExtra extends record({
  userId: text('user_id'),
  cmtType: integer('cmt_type'),
}) {}

/** What a comment and an answer to one have in common. */
export class CommentBaseItem extends record({
  commentId: text('comment_id'), // in an answer: of the comment that it answers
  userId: text('user_id'),
  userName: text('user_name'),
  userImage: text('user_image'),
  message: text('message'), // with the names of emojis in brackets
  like: integer('like'),
  alreadyLike: integer('already_like'), // 1 if the gateway counts a like of the user
  unlike: integer('unlike'),
  pos: integer('pos'),
  rawExtra: text('extra'), // JSON
  createTime: integer('create_time'), // epoch milliseconds
  best: integer('best'),
  account: item('account', () => CommentAccount),
}) {
  /** What the user has chosen in this list, where that is anything. */
  localLike?: boolean;

  /** There is none if its text can't be read. */
  get extra() {
    try {
      return CommentExtra.fromJson(JSON.parse(this.rawExtra ?? ''));
    } catch {
      return undefined;
    }
  }

  get isLiked() {
    return this.localLike ?? this.alreadyLike === 1;
  }

  /** With the user's own like as it is now. */
  get likeCount() {
    const { like = 0, alreadyLike, isLiked } = this;
    return like + Number(isLiked) - Number(alreadyLike === 1);
  }
}

export class ReplyItem extends record({ replyId: text('reply_id') }, CommentBaseItem) {}

export class CommentItem extends record(
  {
    itemId: text('item_id'),
    commentRefId: text('comment_ref_id'),
    replies: items('replies', () => ReplyItem), // only the newest
    replyCount: integer('reply_count'),
    isExpendReply: integer('is_expend_reply'),
  },
  CommentBaseItem,
) {
  /** Whether it came among the popular ones that a page begins with. */
  isHot = false;
}

/** One page of comments. */
export class CommentListResponse extends record({
  total: integer('total'),
  totalApproved: integer('total_approved'),
  totalImage: integer('total_image'),
  hotComments: items('hot_comments', () => CommentItem),
  comments: items('comments', () => CommentItem),
  lastIdx: integer('last_idx'), // where the next page begins, -1 at the end
}) {}
