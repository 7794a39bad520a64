import { flag, integer, items, number, record, text } from '../../toolkit/record';

class CommentListImageItem extends record({
  url: text('url'),
  width: number('width'),
  height: number('height'),
  format: text('format'),
}) {}

/** What both kinds of notices have. */
class CommentListItem extends record({
  itemType: number('item_type'),
  itemId: text('item_id'),
  fromUserId: text('from_user_id'),
  fromUserNickName: text('from_user_nick_name'),
  fromUserAvatar: text('from_user_avatar'),
  momentId: text('moment_id'),
  images: items('images', () => CommentListImageItem),
  content: text('content'),
  pos: number('pos'), // grows with each notice of the family
  msgTime: number('msg_time'), // epoch milliseconds
  status: integer('status'), // 0 once the comment is deleted
}) {}

/** Somebody likes a moment. */
export class CommentListLikeItem extends CommentListItem {}

/** Somebody comments on a moment, or answers a comment. */
export class CommentListCommentItem extends record(
  {
    toUserId: text('to_user_id'), // whom it answers
    toUserNickName: text('to_user_nick_name'),
    toUserAvatar: text('to_user_avatar'),
  },
  CommentListItem,
) {}

/** How the notices stand after a page of them. */
export class CommentListMetaItem extends record({
  unreadCount: number('unread_count'),
  isFinish: flag('is_finish'), // no more pages
}) {}
