import type { FamilyInviteItem } from '../../family/family_invite_response';
import { assetUrl } from '../../ui/asset_url';
import { BabyInvitedCard } from '../invitation_card/baby_invited_card';
import styles from './invited_content.module.css';

/** What lies behind an invitation that has the screen to itself. It stays while the page scrolls. */
export function InvitedBackground() {
  const draw = (name: string) => (
    <img className={styles[name]} src={assetUrl(`assets/login_bg_${name}.png`, 'user')} alt="" />
  );
  return (
    <div className={styles.background}>
      {draw('welcome')}
      {draw('circle_orange')}
      {draw('circle_yellow')}
    </div>
  );
}

interface InvitedContentProps {
  inviteItem: FamilyInviteItem;
  onClose: () => void;
}

/** The invitation itself, with the room above it. */
export function InvitedContent({ inviteItem, onClose }: InvitedContentProps) {
  return (
    <div className={styles.content}>
      <h1 className={styles.heading}>你收到一个宝贝的关注邀请</h1>
      <BabyInvitedCard inviteItem={inviteItem} onClose={onClose} />
    </div>
  );
}
