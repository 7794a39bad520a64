/*
 * Shows the likes and comments below a moment and decides what a touch on a comment does. A tap on
 * the user's own comment opens the menu, a tap on someone else's goes to `onReply`, and a long
 * press opens the menu for a root user. Deleting goes through `deleteComment` with the moment
 * itself, while copying is settled here.
 */
import type { FamilyItem } from '../../family/family_item';
import type { Comment, MediaInfo } from '../../feed/base_item';
import { CardComment } from '../../feed/cards/card_comment';
import { CardDivider } from '../../feed/cards/card_divider';
import { CardLike } from '../../feed/cards/card_like';
import { CommentEmojiService } from '../../interactions/emojis/comment_emoji_service';
import type { FeedItem } from '../../moments/feed_item';
import { clipboard } from '../../platform/clipboard';
import { BottomSheetModal } from '../../ui/dialog/bottom_sheet_modal';
import { Toast } from '../../ui/toast/toast';
import styles from './base_moment_content.module.css';
import { deleteComment } from './moment_actions';

interface MomentAnswersProps {
  feedItem: FeedItem;
  userId: string;
  getFamily: () => FamilyItem | undefined;
  likers: readonly MediaInfo[];
  /**
   * `BaseMomentContent` passes these through `linkReplies`, so one that answers another may be a
   * copy that carries it in `replies`.
   */
  comments: readonly Comment[];
  onReply: (comment: Comment) => void;
}

/** Who likes a moment, and what they say. */
export function MomentAnswers(props: MomentAnswersProps) {
  const { feedItem, userId, getFamily, likers, comments, onReply } = props;

  /** For parents, and for whoever has written the comment. */
  const showMenu = (comment: Comment) =>
    BottomSheetModal.showMenu([
      { title: '复制', callback: () => void copy(comment) },
      { title: '删除', callback: () => void deleteComment(feedItem, comment) },
    ]);

  return (
    <>
      <CardDivider />
      <div className={styles.answers}>
        {likers.length > 0 && <CardLike likers={likers} />}
        <CardComment
          comments={comments}
          showMessage={CommentEmojiService.getSpanList}
          onCommentClick={(comment) =>
            comment.userId === userId ? showMenu(comment) : onReply(comment)
          }
          onCommentLongPress={(comment) => {
            // The family is looked up at the press, so rights that changed since the last render
            // count. Without a family nothing opens.
            if (getFamily()?.isRootUser) showMenu(comment);
          }}
        />
      </div>
    </>
  );
}

/**
 * The menu doesn't wait for this, so a failure has to be caught here or it would end as an
 * unhandled rejection.
 */
async function copy({ message = '' }: Comment) {
  try {
    await clipboard.writeText(message);
    Toast.show('复制成功');
  } catch {
    Toast.show('复制失败');
  }
}
