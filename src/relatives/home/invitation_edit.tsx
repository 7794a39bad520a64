/*
 * Lists the members and then the roles still open, below two boxes for inviting by contacts or by
 * WeChat. An open role's row leads to the contact page for that role, while the contacts box opens
 * it without one. All that is listed comes from info, so a change shows up only when the caller
 * passes a new one.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import type { RelationshipEditInfo } from '../../family/relationship_edit_info';
import type { RoleType } from '../../family/role_type';
import { eventBus } from '../../shell/events/event_bus';
import { useSingleRun } from '../../toolkit/use_single_run';
import { VogInviteRelativesStat } from '../relatives_stat';
import styles from './invitation_edit.module.css';
import type { InvitationInfo } from './invitation_info';
import { InvitationTypeBox } from './invitation_type_box';
import { MemberRow, OpenRoleRow } from './member_rows';
import { openContactPage } from './open_contact_page';
import { openMemberProfile } from './open_member_profile';
import { sendInviteRows } from './send_invite_rows';
import { shareInvitationLink } from './share_invitation_link';

/** The family's members, and the ways to invite those whom it still lacks. */
export function InvitationEdit({ info }: { info: InvitationInfo }) {
  const { family, members, openRoles } = info;
  /** No view fills them so far. The host's event has them sent. */
  const [inviteRows] = useState<RelationshipEditInfo[]>([]);
  // As an effect event it reads the current family and rows on each call, so the subscription
  // below can be made once and still act for the family now in front.
  const send = useEffectEvent(() => sendInviteRows(family, inviteRows));
  // The function that eventBus.on returns ends the subscription, and serves as the effect's
  // cleanup.
  useEffect(() => eventBus.on('EVENT_VOG_INVITATION_SEND_CLICK', () => send()), []);

  const invite = (role?: RoleType) => {
    VogInviteRelativesStat.clickInviteTypeBtn('contact', family);
    // Without a role the second argument is undefined. With one, inviteId names the invitation to
    // be replaced, and is undefined for friends or when no phone number was invited for that role.
    openContactPage(family, role && { role, inviteId: info.getInviteId(role) });
  };

  // A tap while a share is running starts no second one. The click is counted inside the run, so
  // such a tap isn't counted either.
  const [shareLink, isSharing] = useSingleRun(() => {
    VogInviteRelativesStat.clickInviteTypeBtn('wechat', family);
    return shareInvitationLink(family);
  });

  return (
    <>
      <div className={styles.types}>
        <InvitationTypeBox type="contacts" way="通讯录" onTap={() => invite()} />
        <InvitationTypeBox
          type="wechat"
          way="微信"
          isBusy={isSharing}
          onTap={() => void shareLink()}
        />
      </div>
      <ul className={styles.members}>
        {members.map((member) => (
          <MemberRow
            key={member.zqid}
            member={member}
            isMe={info.isMe(member)}
            onTap={() => {
              VogInviteRelativesStat.clickProfileBtn(member.roleType, member.nickname, family);
              openMemberProfile(info, member);
            }}
          />
        ))}
        {openRoles.map((role) => (
          <OpenRoleRow
            key={role.roleType}
            role={role}
            isInvited={info.isInvited(role)}
            onTap={() => invite(role)}
          />
        ))}
      </ul>
    </>
  );
}
