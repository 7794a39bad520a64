import type { MemberItem } from '../../family/member_item';
import { appRouter } from '../../shell/router/router';
import type { InvitationInfo } from './invitation_info';

/** Shows who somebody is in the family. Without a member the page asks the server about the user. */
export function openMemberProfile(info: InvitationInfo, member: MemberItem | undefined) {
  const { family, members, isParent, isSingleParent } = info;
  appRouter.pushWithParams('/flarn/inviteEditPage', {
    familyId: family.familyId ?? '',
    item: member ? JSON.stringify(member) : '',
    isMe: String(!member || info.isMe(member)),
    isRoot: String(isParent),
    isSingleParent: String(isSingleParent),
    joinedMembersList: JSON.stringify(members),
  });
}
