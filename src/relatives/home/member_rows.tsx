/*
 * Renders the list rows for people in the family and for roles still to be filled. Both exported
 * rows hand a shared Row their name, placeholder picture and avatar tap, and pass what stands at
 * the end of the line as children: the last visit for a member, an invite button for an open role.
 * Row holds the common layout and turns the placeholder path into a URL.
 */
import type { ReactNode } from 'react';
import type { MemberItem } from '../../family/member_item';
import { RoleType } from '../../family/role_type';
import { TimelineUtil } from '../../shell/utils/timeline_util';
import { assetUrl } from '../../ui/asset_url';
import { AssetIcon } from '../../ui/icons/asset_icon';
import { VogCircleAvatar } from '../../ui/images/vog_circle_avatar';
import styles from './member_rows.module.css';

const contactsIcon = { asset: 'assets/index/contacts.svg', package: 'vog_invitation' };

interface MemberRowProps {
  member: MemberItem;
  isMe: boolean;
  onTap: () => void;
}

export function MemberRow({ member, isMe, onTap }: MemberRowProps) {
  // The defaults stand in for undefined fields; a missing upload count becomes 0, which leaves the
  // note out.
  const { nickname = '', roleType, avatarUrl, uploadFileCnt = 0, lastAccessTime } = member;
  // Comparing the count with 0 makes an empty note false and not the number 0, while 3 uploads
  // give '发布3张照片'. A member without an access time is shown as having come today.
  return (
    <Row
      name={isMe ? `${nickname} (我)` : nickname}
      avatarUrl={avatarUrl}
      placeholder={RoleType.getDefaultAvatarByRoleType(roleType)}
      onTapAvatar={onTap}
      note={uploadFileCnt > 0 && `发布${uploadFileCnt}张照片`}
    >
      <span className={styles.visit}>
        {lastAccessTime === undefined
          ? '今天来过'
          : TimelineUtil.inviteFormat(lastAccessTime, { locale: 'invite_zh' })}
      </span>
    </Row>
  );
}

interface OpenRoleRowProps {
  role: RoleType;
  isInvited: boolean;
  onTap: () => void;
}

/** Somebody whom the family lacks. */
export function OpenRoleRow({ role, isInvited, onTap }: OpenRoleRowProps) {
  // Avatar and button run the same onTap. An earlier invitation changes the words to 重新邀请 and
  // drops the icon.
  return (
    <Row
      name={role.nickname}
      placeholder={RoleType.getInvitePageDefaultAvatarByRoleType(role.roleType)}
      onTapAvatar={onTap}
    >
      <button type="button" className={styles.invite} onClick={onTap}>
        {!isInvited && <AssetIcon item={contactsIcon} color="var(--emphasis80)" />}
        {isInvited ? '重新邀请' : '邀请'}
      </button>
    </Row>
  );
}

interface RowProps {
  name: string;
  avatarUrl?: string;
  /** The picture of those without an avatar of their own. */
  placeholder: string;
  /**
   * A falsy value, such as the false from MemberRow, leaves the paragraph out.
   */
  note?: ReactNode;
  onTapAvatar: () => void;
  children: ReactNode;
}

function Row({ name, avatarUrl, placeholder, note, onTapAvatar, children }: RowProps) {
  // The avatar button holds just a picture, so aria-label gives it a name for screen readers.
  return (
    <li className={styles.row}>
      <button type="button" className={styles.avatar} aria-label={name} onClick={onTapAvatar}>
        <VogCircleAvatar
          size={56}
          url={avatarUrl}
          imageSize={200}
          placeholder={assetUrl(placeholder, 'vog_invitation')}
        />
      </button>
      <div className={styles.texts}>
        <h3 className={styles.name}>{name}</h3>
        {note && <p className={styles.note}>{note}</p>}
      </div>
      {children}
    </li>
  );
}
