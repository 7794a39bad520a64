import type { ReactNode } from 'react';
import type { FamilyItem } from '../../family/family_item';
import type { Comment } from '../../feed/base_item';
import { findLikers } from '../../interactions/comments/likers';
import type { FeedItem } from '../../moments/feed_item';
import { TapArea } from '../../ui/extend_listview/tap_area';
import { ExpandableText } from '../../ui/widgets/expandable_text';
import styles from './base_moment_content.module.css';
import { linkReplies } from './link_replies';
import { commentMoment } from './moment_actions';
import { MomentAnswers } from './moment_answers';
import { MomentButtons } from './moment_buttons';
import { MomentTitle } from './moment_title';

interface BaseMomentContentProps {
  feedItem: FeedItem;
  userId: string;
  /** The moment's family, as it is when it is needed. */
  getFamily: () => FamilyItem | undefined;
  /** The photos and videos. A moment that has none does without. */
  grid: ReactNode;
  /** Of a longer text only the beginning shows, until the user wants it all. */
  maxLines: number;
  /** Whether there are buttons to like, comment and share. */
  hasButtons?: boolean;
  /** For a tap on the moment itself, and not on what others say about it. */
  onTap?: () => void;
  /** Without it the title has no button for a menu. */
  onMenuClick?: () => void;
  onTitleLongPress?: () => void;

  // For the statistics: what the user is about to do, and that a comment has gone out.

  onLike?: (isLiked: boolean) => void;
  onComment?: () => void;
  onCommentSent?: (answered?: Comment) => void;
  onShare?: () => void;
}

/** A published moment with its likes and comments, for its card and for its own page. */
export function BaseMomentContent(props: BaseMomentContentProps) {
  const { feedItem, userId, getFamily, hasButtons = true, onTap } = props;
  const likers = findLikers(feedItem.interactives);
  const comments = linkReplies(feedItem.comments);

  const comment = async (answered?: Comment) => {
    props.onComment?.();
    const code = await commentMoment(feedItem, answered);
    if (code !== undefined) props.onCommentSent?.(answered);
  };

  const body = <Body {...props} />;
  return (
    <article className={styles.moment}>
      {onTap ? <TapArea onTap={onTap}>{body}</TapArea> : body}
      {hasButtons && (
        <MomentButtons
          {...{ feedItem, userId, getFamily }}
          isLiked={likers.some(({ id }) => id === userId)}
          onLike={props.onLike}
          onComment={() => void comment()}
          onShare={props.onShare}
        />
      )}
      {likers.length > 0 || comments.length > 0 ? (
        <MomentAnswers
          {...{ feedItem, userId, getFamily, likers, comments }}
          onReply={(answered) => void comment(answered)}
        />
      ) : (
        <div className={styles.end} />
      )}
    </article>
  );
}

function Body({ feedItem, maxLines, grid, ...props }: BaseMomentContentProps) {
  const { content, thumbnails, sourceInfo } = feedItem;
  return (
    <div className={styles.body} data-tappable={props.onTap && true}>
      {sourceInfo && (
        <MomentTitle
          feedItem={feedItem}
          onMenuClick={props.onMenuClick}
          onLongPress={props.onTitleLongPress}
        />
      )}
      {content && (
        <div className={styles.summary}>
          <ExpandableText
            text={content}
            maxLines={maxLines}
            className={styles.text}
            toggleClassName={styles.toggle}
          />
        </div>
      )}
      {thumbnails && thumbnails.length > 0 && grid}
    </div>
  );
}
