/*
 * Draws the greeting for new members as stacked layers that CSS animates: the tab, a veil, the
 * flowers, and the avatars with the names. It keeps no state and no timer; the end of the tab
 * layer's animation is what calls finishCallback.
 */
import type { AcceptInviteItem } from '../../family/accept_invite_item';
import { assetUrl } from '../../ui/asset_url';
import { KidsAvatarList } from '../../ui/images/kids_avatar_list';
import styles from './joined_bloom_anim.module.css';

interface JoinedBloomAnimProps {
  /**
   * Must not be empty, or the greeting would name nobody. MemberJoinedGuide returns early in that
   * case.
   */
  acceptInviteList: readonly AcceptInviteItem[];
  finishCallback: () => void;
}

/** Flowers and the new members bloom up, and shrink into the tab where the relatives are. */
export function JoinedBloomAnim({ acceptInviteList, finishCallback }: JoinedBloomAnimProps) {
  // Three members give '奶奶、舅舅、姨妈', and the sentence below adds '加入咯'.
  const names = acceptInviteList.map(({ nickname }) => nickname).join('、');
  return (
    <div className={styles.guide}>
      {/* All layers end together. */}
      <div className={styles.tab} onAnimationEnd={finishCallback}>
        <img src={assetUrl('assets/images/tabs/friend_selected.png')} alt="" />
        &nbsp;
      </div>
      <div className={styles.veil} />
      <img
        className={styles.flowers}
        src={assetUrl('assets/member_joined_guide.png', 'vog_invitation')}
        alt=""
      />
      <div className={styles.place}>
        <div className={styles.members} role="status">
          <KidsAvatarList
            avatarUrls={acceptInviteList.map(({ avatarUrl }) => avatarUrl)}
            avatarSize={56}
            borderWidth={2}
            itemOffset={48}
          />
          <p className={styles.names}>{names}加入咯</p>
        </div>
      </div>
    </div>
  );
}
