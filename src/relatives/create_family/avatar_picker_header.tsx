import { assetUrl } from '../../ui/asset_url';
import { VogCircleAvatar } from '../../ui/images/vog_circle_avatar';
import styles from './avatar_picker_header.module.css';

interface AvatarPickerHeaderProps {
  avatarUrl: string | undefined;
  onAvatarClick: () => void;
}

/** A kid's picture. A tap lets the user choose another one. */
export function AvatarPickerHeader({ avatarUrl, onAvatarClick }: AvatarPickerHeaderProps) {
  return (
    <button
      type="button"
      className={styles.avatar}
      aria-label="更换宝贝头像"
      onClick={onAvatarClick}
    >
      <VogCircleAvatar
        size={56}
        url={avatarUrl}
        imageSize={100}
        placeholder={assetUrl('assets/default_avatar.png', 'vog_family')}
      />
    </button>
  );
}
