/*
 * Shows a friend of the family its kids' pictures and names, the number of relatives and a
 * greeting, with nothing to invite or edit. It only reads info, and adapts the size of the
 * pictures and the wording to the number of kids.
 */
import { kidsName } from '../../family/kids_names';
import { assetUrl } from '../../ui/asset_url';
import { KidsAvatarList } from '../../ui/images/kids_avatar_list';
import type { InvitationInfo } from './invitation_info';
import styles from './invitation_no_permission.module.css';

/** What friends of a family see: its kids, who greet them. */
export function InvitationNoPermission({ info }: { info: InvitationInfo }) {
  // The defaults stand in for undefined only. Single entries of kids may be null as well, and then
  // keep their place with an empty picture address.
  const { kids = [], nickname = '' } = info.family;
  // Two kids get 56: pictures of 52 plus a border of 2 on both sides, set 44.8 apart so that they
  // overlap. Three get 48, any other number 76.
  const size = kids.length === 2 ? 56 : kids.length === 3 ? 48 : 76;
  return (
    <div className={styles.view}>
      <section className={styles.card}>
        <img
          className={styles.ground}
          src={assetUrl('assets/no_permission_bg.png', 'vog_invitation')}
          alt=""
        />
        <div className={styles.kids}>
          <KidsAvatarList
            avatarUrls={kids.map((kid) => kid?.avatarUrl ?? '')}
            avatarSize={size - 4}
            borderWidth={2}
            itemOffset={size * 0.8}
          />
        </div>
        <div className={styles.texts}>
          <h2 className={styles.names}>{kidsName(kids)}</h2>
          <p className={styles.count}>我的亲友团有 {info.memberCount} 人啦!</p>
        </div>
        <p className={styles.bubble}>
          <img
            className={styles.ground}
            src={assetUrl('assets/no_permission_bubble.svg', 'vog_invitation')}
            alt=""
          />
          Hi~{nickname}记得常来看看我{kids.length > 1 && '们'}近照哦~
        </p>
      </section>
    </div>
  );
}
