import type { FamilyInviteItem } from '../../family/family_invite_response';
import { assetUrl } from '../../ui/asset_url';
import { CloseButton } from '../../ui/widgets/close_button';
import styles from './baby_invited_card.module.css';
import { FamilyAvatars } from './family_avatars';
import { SingleRowButton } from './single_row_button';

interface BabyInvitedCardProps {
  inviteItem?: FamilyInviteItem;
  topTitle?: string;
  /** What the button says. Without it there is none. */
  btn?: string;
  onNext?: () => void;
  onClose?: () => void;
}

/** An invitation: the kids of the family, with their names and ages. */
export function BabyInvitedCard({
  inviteItem,
  topTitle,
  btn,
  onNext,
  onClose,
}: BabyInvitedCardProps) {
  const { kids = [], kidsNameV2, kidsAgeV2 } = inviteItem?.familyInfo ?? {};
  return (
    <article className={styles.card} data-siblings={kids.length > 1 || undefined}>
      <img className={styles.picture} src={assetUrl('assets/card_top_bg.png', 'user')} alt="" />
      {topTitle && <h2 className={styles.title}>{topTitle}</h2>}
      <FamilyAvatars kids={kids} borderWidth={3} avatarSizes={[108, 80]} itemOffsets={[64, 48]} />
      <p className={styles.names}>{kidsNameV2}</p>
      {/* Of kids who are yet to be born there are only the dots between. */}
      {/[^ ·]/.test(kidsAgeV2 ?? '') && <p className={styles.ages}>{kidsAgeV2}</p>}
      {btn && (
        <div className={styles.next}>
          <SingleRowButton onTap={() => onNext?.()}>{btn}</SingleRowButton>
        </div>
      )}
      <CloseButton onTap={onClose} />
    </article>
  );
}
