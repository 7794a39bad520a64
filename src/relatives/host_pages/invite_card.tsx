/*
 * Draws one invitation as a card: a heading with the kids' and inviter's names, the family's
 * picture, the kids' avatars, the members' names and a button. The card keeps no state and sends
 * no request. A tap is handed to onTap, so the page that renders the card decides what follows,
 * while isFollowed of the item alone settles the button's text and colours.
 */
import type { FamilyInviteItem } from '../../family/family_invite_response';
import { FeedCachedNetworkImage } from '../../feed/images/feed_cached_network_image';
import { assetUrl } from '../../ui/asset_url';
import { LoadingButton } from '../../ui/page_states/loading_button';
import { FamilyAvatars } from '../invitation_card/family_avatars';
import styles from './invite_card.module.css';

interface InviteCardProps {
  inviteItem: FamilyInviteItem;
  onTap: () => void;
}

/** One family that invites the user, with a button to leave it out. */
export function InviteCard({ inviteItem, onTap }: InviteCardProps) {
  // An item without familyInfo still draws: the picture and avatars get undefined, and the
  // members' line shrinks to 已关注.
  const { familyInfo, inviterName = '', isFollowed } = inviteItem;
  // This is a method call, so the item must be a real FamilyInviteItem and not a bare parsed
  // object.
  const kidsNames = inviteItem.getFamilyName();
  return (
    <section className={styles.invitation}>
      <h2 className={styles.title}>{`${kidsNames}的${inviterName}邀请你关注:`}</h2>
      <div className={styles.card}>
        <div className={styles.picture}>
          <FeedCachedNetworkImage
            url={familyInfo?.familyBg}
            width={295}
            height={120}
            placeholder={
              <img src={assetUrl('assets/bg_family_default.png', 'vog_invitation')} alt="" />
            }
          />
        </div>
        <div className={styles.avatars}>
          <FamilyAvatars
            kids={familyInfo?.kids}
            borderWidth={2}
            avatarSizes={[62, 62]}
            itemOffsets={[56, 56]}
          />
        </div>
        <p className={styles.names}>{kidsNames}</p>
        <p className={styles.members}>
          {familyInfo?.members?.filter((name) => name !== null).join('、')}已关注
        </p>
        <LoadingButton
          btnWidth={95}
          btnHeight={36}
          btnRadius={48}
          btnBgColor={isFollowed ? 'var(--underground)' : 'var(--primary)'}
          btnText={isFollowed ? '已关注' : '关注'}
          btnFontSize={15}
          btnFontColor={isFollowed ? 'var(--emphasis30)' : 'var(--emphasis80)'}
          loading={false}
          progressSize={9}
          progressStrokeWidth={2}
          onButtonClick={onTap}
        />
      </div>
    </section>
  );
}
