import { useRef } from 'react';
import type { FamilyItem } from '../../family/family_item';
import { CardFootStyle3 } from '../../feed/cards/card_foot_style3';
import { notiPermissionManager } from '../../interactions/notifications/noti_permission_manager';
import type { FeedItem } from '../../moments/feed_item';
import { untilBack } from '../../shell/plugins/share_to_weixin';
import { useSingleRun } from '../../toolkit/use_single_run';
import styles from './base_moment_content.module.css';
import { likeMoment } from './moment_actions';
import { MomentHandler } from './moment_handler';

interface MomentButtonsProps {
  feedItem: FeedItem;
  userId: string;
  getFamily: () => FamilyItem | undefined;
  /** Whether the user likes the moment already. */
  isLiked: boolean;
  onLike?: (isLiked: boolean) => void;
  onComment: () => void;
  onShare?: () => void;
}

const plainIcon = { package: 'feed_cards', selected: false };

/** The buttons to like, comment and share a moment. */
export function MomentButtons(props: MomentButtonsProps) {
  const { feedItem, userId, getFamily, isLiked, onComment } = props;
  /** The moment as it was at the last tap on its like, until the server has answered. */
  const liking = useRef<FeedItem>(undefined);

  const like = async () => {
    // Once the like shows, the user can take it back.
    if (liking.current === feedItem) return;
    liking.current = feedItem;
    props.onLike?.(isLiked);
    const family = getFamily();
    // Whoever has made the family is asked elsewhere.
    if (!isLiked && family && family.createdBy !== userId) {
      void notiPermissionManager.checkPermissionAfterLike(family);
    }
    await likeMoment(feedItem, isLiked);
    if (liking.current === feedItem) liking.current = undefined;
  };

  const [share] = useSingleRun(() => {
    props.onShare?.();
    return untilBack(MomentHandler.shareMoment(getFamily(), feedItem));
  });

  return (
    <div className={styles.buttons}>
      <CardFootStyle3
        infos={[
          {
            ...plainIcon,
            iconPath: 'assets/icon_like_new.svg',
            selectedIconPath: 'assets/icon_thumbup_enable.svg',
            selected: isLiked,
            rightText: '赞',
            callback: () => void like(),
          },
          {
            ...plainIcon,
            iconPath: 'assets/icon_chat_new.svg',
            rightText: '评论',
            callback: onComment,
          },
          {
            ...plainIcon,
            iconPath: 'assets/icon_share_new.svg',
            rightText: '分享',
            callback: () => void share(),
          },
        ]}
      />
    </div>
  );
}
