import type { FastifyInstance, FastifyRequest } from 'fastify';
import { FamilyInviteItem } from '../src/family/family_invite_response';
import { Duplicate, InvitationCodeResult, InvitationResult } from '../src/family/invitation_result';
import { InvitationItem } from '../src/family/member_item';
import { NoticePlace, NoticeType } from '../src/interactions/messages/message_center_base_item';
import { record, text } from '../src/toolkit/record';
import { isPhoneNumber } from './accounts';
import type { Album } from './album';
import { getAccount, getMember } from './caller';
import { findMember, type Invitation, isFor, type Role } from './families';
import { showInvitation, showInvitationTo } from './family_answers';
import { getInvitationUrl } from './invitation_page';
import { addsNothing } from './leave_room';
import type { Account } from './phone_api';
import { checkCount, checkName, getStorageUrl, Refusal, read, readList, succeed } from './requests';
import { isNameTaken, isSameRelative, takeInvitedRole } from './roles';

class CodeRequest extends record({ inviteCode: text('invite_code') }) {}

class RefusalRequest extends record({ inviteId: text('invite_id') }) {}

/** Of a family, until they are accepted. */
const maxInvitations = 1000;
const maxJoined = 200;

/** Members invite by phone number or with a code, and whoever is invited joins or refuses. */
export function addInvitationRoutes(api: FastifyInstance, album: Album) {
  const { accounts, database, families, phones } = album;

  api.get('/1/vog/family/invitations', async (request) => {
    const invitations = families.findInvitationsTo(getAccount(request));
    return succeed(invitations.map((invitation) => showInvitationTo(album, invitation)));
  });

  // Guests too may ask who invites them.
  api.get('/1/vog/family/invitations/by_invite_code', async (request) => {
    const { inviteCode } = read(CodeRequest, request.query, 'inviteCode');
    const invitation = families.findByCode(inviteCode);
    if (!invitation) throw new Refusal(404, 'There is no such invitation');
    return succeed(showInvitationTo(album, invitation));
  });

  api.post('/1/vog/family/invitations', async (request) =>
    database.transaction(() => {
      const { family, me } = getInviter(request);
      checkInvitations(request.body);
      const rows = readList(InvitationItem, request.body, 'roleType', 'nickname');
      // Each phone number is invited once.
      const sent = families.findInvitations(family.familyId).filter((other) => other.phoneNumber);
      const byId = new Map(sent.map((invitation) => [invitation.inviteId, invitation]));
      const byNumber = new Map(sent.map((invitation) => [invitation.phoneNumber, invitation]));
      const taken = new Set(family.members.map(({ uid }) => accounts.get(uid)?.phoneNumber));

      // Nobody is invited unless all can be.
      const invitees = rows.map((row, index) => {
        const { inviteId, phoneNo, roleType, nickname } = row;
        checkName(nickname);
        checkName(roleType);
        const invited = byNumber.get(phoneNo);
        const isSame = invited?.nickname === nickname;
        const known =
          byId.get(inviteId ?? '') ??
          // The app may not know yet that somebody is invited for the role.
          (isSame ? invited : sent.find((other) => isSameRelative(other, row)));
        // The app leaves out a number that it has seen only in part.
        const phoneNumber = phoneNo || known?.phoneNumber || '';
        // Such a name is how the inviter's phone calls somebody, not yet what the kids do.
        const isFromContacts = roleType === 'others';
        const isTaken = !isFromContacts && isNameTaken(family, nickname);
        if (isTaken) throw refuseDuplicate(row, Duplicate.nickname, index);
        const other = byNumber.get(phoneNumber);
        const isInvited = other !== undefined && other !== known;
        // Whoever was invited for the wrong role is invited anew, but not to leave the role open.
        if (taken.has(phoneNumber) || (isInvited && isFromContacts))
          throw refuseDuplicate(row, Duplicate.phoneNumber, index);
        if (isInvited) families.refuse(other);
        if (!isPhoneNumber(phoneNumber)) throw new Refusal(400, 'This is no phone number');
        taken.add(phoneNumber);
        const role = (isFromContacts && known?.roleType) || roleType;
        return { known, invitee: { roleType: role, nickname, phoneNumber } };
      });
      const invitations = invitees.map(({ known, invitee }) =>
        showInvitation(families.invite(family, me, invitee, known)),
      );
      checkInvitations(families.findInvitations(family.familyId));
      const invitePageUrl = getInvitationUrl(request);
      return succeed(InvitationResult.of({ invitePageUrl, invitations }));
    }),
  );

  api.post('/1/vog/family/invitations/by_invite_code', async (request) =>
    database.transaction(() => {
      const { family, me } = getInviter(request);
      const invitee = read(InvitationItem, request.body, 'roleType', 'nickname');
      const { roleType, nickname } = invitee;
      checkName(nickname);
      checkName(roleType);
      if (isNameTaken(family, nickname)) throw refuseDuplicate(invitee, Duplicate.nickname);
      const invitation = families.invite(family, me, { roleType, nickname });
      checkInvitations(families.findInvitations(family.familyId));
      return succeed(
        InvitationCodeResult.of({
          invitePageUrl: getInvitationUrl(request, invitation.inviteId),
          invitation: showInvitation(invitation),
        }),
      );
    }),
  );

  api.post('/1/vog/family/invitations/refuse', addsNothing, async (request) =>
    database.transaction(() => {
      const { phoneNumber } = getAccount(request);
      const { inviteId } = read(RefusalRequest, request.query, 'inviteId');
      const invitation = families.getInvitation(inviteId);
      // The app refuses also what it has just accepted.
      if (!invitation) return succeed();
      if (invitation.phoneNumber !== phoneNumber) throw new Refusal(403, 'Only for the invited');
      families.refuse(invitation);
      return succeed();
    }),
  );

  api.post('/1/vog/family/invitations/join', async (request) =>
    database.transaction(() => {
      const account = getAccount(request);
      checkCount(request.body, maxJoined);
      const keys = ['familyId', 'inviteId', 'roleType', 'nickname'] as const;
      // Nobody joins a family unless they can join all.
      for (const sent of readList(FamilyInviteItem, request.body, ...keys)) {
        const family = families.get(sent.familyId);
        // Whoever is in the family already may have missed the answer to that.
        if (family && findMember(family, account.uid)) continue;
        const invitation = families.getInvitation(sent.inviteId);
        if (!family || invitation?.familyId !== sent.familyId || !isFor(invitation, account)) {
          throw new Refusal(404, 'There is no such invitation');
        }
        const role = takeInvitedRole(family, sent, invitation);
        families.join(family, invitation, account, role);
        database.afterCommit(() => tellInviter(invitation, account, role));
      }
      return succeed();
    }),
  );

  /** Friends only look on. */
  function getInviter(request: FastifyRequest) {
    const { family, me } = getMember(request, families);
    if (me.roleType === 'friend') throw new Refusal(403, 'Only for relatives');
    return { family, me };
  }

  function tellInviter({ invitedBy }: Invitation, { avatar }: Account, { nickname }: Role) {
    const body = { nickname, avatar_url: avatar && getStorageUrl(avatar) };
    const kind = { pos_type: NoticePlace.invitation, notice_type: NoticeType.acceptance };
    const notices = [{ ...kind, body }];
    phones.tell([invitedBy], 'vog_notice', { notices });
  }
}

function checkInvitations(sent: unknown) {
  checkCount(sent, maxInvitations, `一个家庭最多有${maxInvitations}个邀请`);
}

function refuseDuplicate(
  { roleType, nickname, phoneNo }: InvitationItem,
  errorDumpType: (typeof Duplicate)[keyof typeof Duplicate],
  errorIndex = 0,
) {
  const data = InvitationResult.of({ errorIndex, errorDumpType, roleType, nickname, phoneNo });
  return new Refusal(400, 'Somebody else has this call-name or phone number', { data });
}
