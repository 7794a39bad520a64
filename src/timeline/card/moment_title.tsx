import { CardTitle } from '../../feed/cards/card_title';
import { findPicture } from '../../feed/cards/find_picture';
import type { FeedItem } from '../../moments/feed_item';
import { openedFamilies } from '../../moments/opened_families';
import { useChanges } from '../../toolkit/use_changes';
import { useLongPress } from '../../toolkit/use_long_press';
import styles from './base_moment_content.module.css';
import { RetryStatus } from './retry_status';

interface MomentTitleProps {
  feedItem: FeedItem;
  onMenuClick?: () => void;
  onLongPress?: () => void;
}

/** Says who has published a moment, and on their phone whether its backup has failed. */
export function MomentTitle({ feedItem, onMenuClick, onLongPress }: MomentTitleProps) {
  const { id = '', familyId = '', sourceInfo } = feedItem;
  const longPress = useLongPress(() => onLongPress?.());
  // Before that the phone doesn't know of its backups.
  const isOpened = useChanges(openedFamilies, () => openedFamilies.has(familyId));
  return (
    <div className={styles.title} {...longPress}>
      <CardTitle
        {...findPicture(sourceInfo?.image)}
        userName={sourceInfo?.name}
        showUserTag={false}
        showFollowButton={false}
        showMenuButton={onMenuClick !== undefined}
        retryStatus={isOpened && <RetryStatus familyId={familyId} momentId={id} />}
        onMenuClick={() => onMenuClick?.()}
      />
    </div>
  );
}
