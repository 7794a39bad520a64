/*
 * Draws a comment with its like button, its time and the answers the server sent along. It keeps
 * no list state: taps go up through the two callbacks, and the new count or answer comes back down
 * as another comment object. Texts of comments and answers both pass through CommentEmojiService.
 */
import { memo } from 'react';
import { CommentEmojiService } from '../../interactions/emojis/comment_emoji_service';
import { useToggleTap } from '../../toolkit/use_toggle_tap';
import { ExtendListViewBuilder } from '../../ui/extend_listview/extend_list_view_builder';
import { JUXIcon, JUXIcons } from '../../ui/icons/jux_icon';
import styles from './comment_item_widget.module.css';
import type { CommentItem, ReplyItem } from './comment_records';
import { CommentTimeUtils } from './comment_time_utils';
import { CommentUserIcon } from './comment_user_icon';

/**
 * The callbacks are given the comment, so a list can hand the same two functions to all its rows.
 * New functions on each render would defeat the memo.
 */
interface CommentItemWidgetProps {
  comment: CommentItem;
  onLike: (comment: CommentItem) => void;
  onReply: (comment: CommentItem) => void;
}

/** A comment with its newest answers. */
export const CommentItemWidget = memo(({ comment, onLike, onReply }: CommentItemWidgetProps) => {
  const { userName, userImage, message, createTime, isLiked, likeCount } = comment;
  // onLike gets the comment as it was rendered, with isLiked still at its old value; turning it
  // round is up to the receiver.
  const like = useToggleTap(isLiked, () => onLike(comment));
  return (
    <article className={styles.comment}>
      <CommentUserIcon url={userImage} width={30} height={30} />
      <div className={styles.content}>
        <header className={styles.line}>
          <span className={styles.userName}>{userName}</span>
          <button
            type="button"
            className={styles.like}
            aria-label={`赞 ${likeCount}`}
            aria-pressed={isLiked}
            onClick={like}
          >
            <JUXIcon
              item={isLiked ? JUXIcons.thumbuped : JUXIcons.thumbup}
              width={20}
              height={20}
              color="currentColor"
            />
            {likeCount}
          </button>
        </header>
        <p className={styles.message}>{CommentEmojiService.getSpanList(message)}</p>
        <footer className={styles.foot}>
          <time>{CommentTimeUtils.display(createTime)}</time>
          <button type="button" className={styles.reply} onClick={() => onReply(comment)}>
            回复
          </button>
        </footer>
        <Replies comment={comment} />
      </div>
    </article>
  );
});

function Replies({ comment: { replies = [], replyCount = 0 } }: { comment: CommentItem }) {
  // The list may hold null entries, which are dropped before anything is counted or drawn.
  const shown = replies.filter((reply) => reply !== null);
  // With no answer left the whole box is missing, even the line with the total. Otherwise that
  // line depends on replyCount, not on the answers at hand: one answer and a count of 4 show
  // 查看全部4条回复, a count of 3 shows no line.
  if (shown.length === 0) return null;
  return (
    <div className={styles.replies}>
      <ExtendListViewBuilder
        items={shown}
        itemIdBuilder={({ replyId = '' }) => replyId}
        itemBuilder={(reply) => <ReplyItemWidget reply={reply} />}
      />
      {replyCount > 3 && <p className={styles.more}>查看全部{replyCount}条回复</p>}
    </div>
  );
}

function ReplyItemWidget({ reply: { userName, message } }: { reply: ReplyItem }) {
  return (
    <p className={styles.replyItem}>
      <span className={styles.replier}>{userName}：</span>
      {CommentEmojiService.getSpanList(message)}
    </p>
  );
}
