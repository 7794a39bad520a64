/*
 * Shows two buttons for the order of the comments and reports a choice upwards; the order itself
 * is kept by the parent.
 */
import styles from './comment_list_header.module.css';
import type { CommentListOrder } from './comment_service';

interface CommentListHeaderProps {
  order: CommentListOrder;
  onOrderChanged: (order: CommentListOrder) => void;
}

/** The title of the comments, with the switch between their orders. */
export function CommentListHeader({ order, onOrderChanged }: CommentListHeaderProps) {
  // Tapping the order already in use calls nothing, so the list isn't switched and loaded again
  // for it.
  const buildOption = (option: CommentListOrder, label: string) => (
    <button
      type="button"
      className={styles.option}
      aria-pressed={option === order}
      onClick={() => option !== order && onOrderChanged(option)}
    >
      {label}
    </button>
  );
  return (
    <header className={styles.header}>
      <h2 className={styles.title}>全部评论</h2>
      {buildOption('time', '按时间')}/{buildOption('hot', '按热度')}
    </header>
  );
}
