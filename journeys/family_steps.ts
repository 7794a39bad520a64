/// <reference types="vite/client" />
import { FamilyInviteModel } from '../src/family/family_invite_model';
import { Families } from '../src/family/family_model';
import { InvitationService } from '../src/family/invitation/invitation_service';
import { RelationshipEditInfo } from '../src/family/relationship_edit_info';
import { RoleType } from '../src/family/role_type';
import { callServer } from '../src/shell/network/call_server';

// What a user does about families, on the app's own page and with its services. Two of them are not
// those of the app's pages, which would take the invitations first.

const families = new Families();
const invitations = new InvitationService();
const father = { role_type: 'father', nickname: '爸爸' };
const grandma = RoleType.of('grandma', '奶奶');

/** Gives the family's id. */
export async function createFamily(kid: string) {
  const kids = [{ nickname: kid, gender: 'F', borned_date: Date.UTC(2020, 0, 1) }];
  const body = { role_type: 'mother', kids };
  const { data } = await callServer('post', '/1/vog/family/info', { body });
  return (data as { family_id: string }).family_id;
}

export async function inviteByNumber(familyId: string, phoneNumber: string) {
  const rows = [new RelationshipEditInfo(grandma, phoneNumber)];
  return (await InvitationService.sendInvitation(familyId, rows))?.success;
}

/** Gives the link once the user has sent it to a friend. */
export function inviteByLink(familyId: string) {
  const { roleType, nickname } = grandma;
  return new Promise<string | undefined>((resolve) => {
    const callback = (answer: { share_url?: string }) => resolve(answer.share_url);
    void invitations.invitationShare('WeChatFriend', familyId, roleType, nickname, { callback });
  });
}

/** Gives the code that makes somebody the family's father, or what the role says. */
export async function inviteByCode(familyId: string, role = father) {
  const { data } = await callServer('post', '/1/vog/family/invitations/by_invite_code', {
    query: { family_id: familyId },
    body: role,
  });
  return (data as { invitation: { invite_id: string } }).invitation.invite_id;
}

export async function joinAsFather(familyId: string, code: string) {
  const body = [{ family_id: familyId, invite_id: code, ...father }];
  await callServer('post', '/1/vog/family/invitations/join', { body });
}

export function openLink(code: string | null) {
  invitations.inviteLinkHandler({ biz_invite_code: code });
}

/** Gives the kids' names of the families that invite the user. */
export async function findInvitations() {
  const options = { checkInviteCode: true, checkInviteUid: true };
  const found = await invitations.checkHandleInviteInfo(options);
  return found.map((invitation) => invitation.getFamilyName());
}

/** Tells whether the server has taken it. */
export async function refuseNextInvitation() {
  const invitation = await invitations.popInviteItem();
  return invitation && invitations.refuseFamilyInvite(invitation);
}

/** Gives the server's code. */
export async function acceptNextInvitation() {
  const invitation = await invitations.popInviteItem();
  return invitation && FamilyInviteModel.acceptSingleInvite(invitation);
}

/** Gives the kids' names of the user's families, without the server those that were there last. */
export async function getFamilies() {
  await families.initUid();
  const found = (await families.getFamilies({ force: true })) ?? (await families.getFamilies());
  return found?.data?.map((family) => family?.kidsName);
}
