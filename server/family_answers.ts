/*
 * Turns the server's records into the shared answer types that the app reads. Roles and kids go
 * through small helpers, so they look alike wherever they are shown. The functions change nothing;
 * the members' list also asks the database for upload counts and the accounts for last visits.
 */
import { FamilyInfo, FamilyInviteItem } from '../src/family/family_invite_response';
import { FamilyItem, KidItem } from '../src/family/family_item';
import { InvitationItem, MemberItem } from '../src/family/member_item';
import { RoleType } from '../src/family/role_type';
import type { Album } from './album';
import { getAvatarUrl } from './avatar_routes';
import { type Family, findMember, type Invitation, type Member, type Role } from './families';
import { getStorageUrl } from './requests';

// What the app gets to see of families, their members and invitations.

/** A family as one of its members sees it. */
export function showFamily(family: Family, me: Member) {
  const { familyId, createdBy, members } = family;
  return FamilyItem.of({
    ...showRole(me),
    familyId,
    createdBy,
    avatarUrl: showAccount(me).avatarUrl,
    memberCnt: members.length,
    kids: showKids(family),
  });
}

/**
 * `members` may be a part of the family, even a single one; the counts still come in one query for
 * the family instead of one per member.
 */
export function showMembers(album: Album, { familyId }: Family, members: readonly Member[]) {
  const uploads = countUploads(album, familyId);
  return members.map((member) => {
    const { id, uid, createdAt, updatedAt } = member;
    return MemberItem.of({
      ...showRole(member),
      ...showAccount(member),
      id,
      zqid: uid,
      lastAccessTime: album.accounts.getVisit(member),
      uploadFileCnt: uploads.get(uid) ?? 0,
      createdAt,
      updatedAt,
    });
  });
}

/** How many photos and videos each account has in a family's moments, once those are whole. */
function countUploads({ database }: Album, familyId: string) {
  // INDEXED BY makes SQLite fail rather than scan the table should that index go. Two whole
  // moments of 2 and 3 medias give 5; an account without a whole moment has no row, hence the
  // fallback to 0 above.
  const counts = database.all<{ uid: string; count: number }>(
    `SELECT uid, sum(json_array_length(medias)) AS count FROM moments INDEXED BY media_counts
    WHERE family_id = ? AND status = 1 GROUP BY uid`,
    familyId,
  );
  return new Map(counts.map(({ uid, count }) => [uid, count]));
}

/** An invitation as the family sees it. */
export function showInvitation(invitation: Invitation) {
  const { inviteId, phoneNumber, createdAt, updatedAt } = invitation;
  // The first three characters stay and the next four are masked, so 13800000002 goes out as
  // 138****0002. The code is shown for invitations that are bound to no number.
  return InvitationItem.of({
    ...showRole(invitation),
    inviteId,
    phoneNo: phoneNumber?.replace(/(?<=^...)..../, '****'),
    inviteCode: phoneNumber ? undefined : inviteId,
    createdAt,
    updatedAt,
    lastMsgAt: updatedAt,
  });
}

/** An invitation as the one sees it who has got it. */
export function showInvitationTo({ families }: Album, invitation: Invitation) {
  const family = families.getFamilyOf(invitation);
  const { inviteId, familyId, invitedBy, phoneNumber, roleType, nickname } = invitation;
  // The invited person's own number comes whole. An inviter who has left the family is not found,
  // and the name stays undefined.
  return FamilyInviteItem.of({
    familyId,
    inviteId,
    phoneNo: phoneNumber,
    roleType,
    nickname,
    inviterName: findMember(family, invitedBy)?.nickname,
    inviteBy: invitedBy,
    familyInfo: FamilyInfo.of({
      members: family.members.map((member) => member.nickname),
      memberCnt: family.members.length,
      kids: showKids(family, phoneNumber ? undefined : inviteId),
    }),
  });
}

function showKids({ kids }: Family, inviteCode?: string) {
  // The stored avatar id is taken out of the kid, so it goes out just as an address.
  return kids.map(({ avatar, ...kid }) =>
    KidItem.of({ ...kid, avatarUrl: avatar && getAvatarUrl(avatar, inviteCode) }),
  );
}

function showRole({ roleType, nickname }: Role) {
  return { roleType, groupType: RoleType.getRoleGroup(roleType), nickname };
}

function showAccount({ accountName, avatar }: Member) {
  return {
    acctNickname: accountName,
    avatarUrl: avatar ? getStorageUrl(avatar) : undefined,
  };
}
