import { SelectableButton } from '../../feed/cards/selectable_button';
import { ThumbUpWidget } from '../../feed/cards/thumb_up_widget';
import { useToggleTap } from '../../toolkit/use_toggle_tap';
import styles from './detail_footer.module.css';

interface DetailFooterProps {
  /** Stands in the box that opens the comment sheet. */
  hint: string;
  isLiked: boolean;
  onCommentClick: () => void;
  onLikeClick: () => void;
  onShareClick: () => void;
}

/** The bar to comment, like and share a moment. */
export function DetailFooter(props: DetailFooterProps) {
  const { hint, isLiked, onCommentClick, onLikeClick, onShareClick } = props;
  const like = useToggleTap(isLiked, onLikeClick);
  return (
    <footer className={styles.footer}>
      <button type="button" className={styles.comment} onClick={onCommentClick}>
        {hint}
      </button>
      <button
        type="button"
        className={styles.icon}
        aria-label="赞"
        aria-pressed={isLiked}
        onClick={like}
      >
        <ThumbUpWidget selected={isLiked} />
      </button>
      <button type="button" className={styles.icon} aria-label="分享" onClick={onShareClick}>
        <SelectableButton
          iconPath="assets/icon_share_new.svg"
          package="feed_cards"
          selected={false}
        />
      </button>
    </footer>
  );
}
