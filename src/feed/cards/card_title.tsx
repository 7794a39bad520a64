import type { MouseEvent, ReactNode } from 'react';
import { AssetIcon } from '../../ui/icons/asset_icon';
import styles from './card_title.module.css';
import { FollowButton } from './follow_button';
import { UserIcon } from './user_icon';
import { UserTag } from './user_tag';

const menuDots = { asset: 'assets/menu_dots.svg', package: 'moment_edit' };

interface CardTitleProps {
  url?: string;
  userName?: string;
  tagName?: string;
  isVip?: boolean;
  showUserTag?: boolean;
  showFollowButton?: boolean;
  showMenuButton?: boolean;
  defaultAssetsAvatar?: string;
  defaultAssetsPackage?: string;
  /** Says how the backup of the item goes. */
  retryStatus?: ReactNode;
  /** Gets the place for a menu, which opens beside the dots. */
  onMenuClick: (point: { x: number; y: number }) => void;
}

/** Says who has published an item. */
export function CardTitle({
  userName,
  tagName = '粉丝',
  showUserTag = true,
  showFollowButton = true,
  showMenuButton = true,
  retryStatus,
  onMenuClick,
  ...icon
}: CardTitleProps) {
  const openMenu = ({ currentTarget }: MouseEvent) => {
    const { x, y } = currentTarget.children[0]?.getBoundingClientRect() ?? new DOMRect();
    onMenuClick({ x: x - 90, y: y - 26 });
  };
  return (
    <div className={styles.title}>
      <UserIcon size={28} {...icon} />
      <div className={styles.user}>
        <span className={styles.name}>{userName}</span>
        {showUserTag && <UserTag text={tagName} />}
      </div>
      {showFollowButton && <FollowButton />}
      {retryStatus}
      {showMenuButton && (
        <button type="button" className={styles.menu} aria-label="更多" onClick={openMenu}>
          <span className={styles.dots}>
            <AssetIcon item={menuDots} width={16} height={16} color="var(--jux-emphasis30)" />
          </span>
        </button>
      )}
    </div>
  );
}
