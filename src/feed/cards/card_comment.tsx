import type { KeyboardEvent, ReactNode } from 'react';
import { useLongPress } from '../../toolkit/use_long_press';
import { TapArea } from '../../ui/extend_listview/tap_area';
import type { Comment } from '../base_item';
import styles from './card_comment.module.css';
import { CommentItemWidget } from './comment_item_widget';

interface CommentActions {
  /** Without it a tap is one on the card. */
  onCommentClick?: (comment: Comment) => void;
  onCommentLongPress?: (comment: Comment) => void;
  /** Draws the message, such as with emojis in place of their codes. */
  showMessage?: (message: string) => ReactNode;
}

interface CardCommentProps extends CommentActions {
  comments: readonly Comment[];
}

/** The comments on an item, each in a line of its own. */
export function CardComment({ comments, ...actions }: CardCommentProps) {
  return comments.map((comment, index) => (
    <CommentLine key={comment.commentId ?? index} comment={comment} {...actions} />
  ));
}

interface CommentLineProps extends CommentActions {
  comment: Comment;
}

function CommentLine({
  comment,
  onCommentClick,
  onCommentLongPress,
  showMessage = (message) => message.trim(),
}: CommentLineProps) {
  const { userName, message = '', replies: [answered] = [] } = comment;
  const pressLong = () => onCommentLongPress?.(comment);
  const longPress = useLongPress(pressLong);
  const spans = (
    <>
      <span className={styles.name} {...(onCommentClick && createButton(pressLong))}>
        {userName}
      </span>
      {answered && '回复'}
      <span className={styles.name}>{answered?.userName}</span>
      <span className={styles.colon}>：</span>
      {showMessage(message)}
    </>
  );
  const line = (
    <div className={styles.line} {...longPress}>
      <CommentItemWidget spans={spans} textLength={message.length} />
    </div>
  );
  if (!onCommentClick) return line;
  return <TapArea onTap={() => onCommentClick(comment)}>{line}</TapArea>;
}

/**
 * Makes the name a button for keys and screen readers, whose click is a tap on the line, and "Delete" a
 * long press. A real one wouldn't wrap like text.
 */
const createButton = (pressLong: () => void) => ({
  role: 'button',
  tabIndex: 0,
  'aria-keyshortcuts': 'Delete',
  onKeyDown(event: KeyboardEvent<HTMLElement>) {
    // The keyboards of tablets have only the second.
    if (event.key === 'Delete' || event.key === 'Backspace') pressLong();
    if (event.key !== 'Enter' && event.key !== ' ') return;
    event.preventDefault();
    event.currentTarget.click();
  },
});
