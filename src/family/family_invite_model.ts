import { encodeJson } from '../platform/encode_json';
import { callServer, type ServerAnswer } from '../shell/network/call_server';
import type { FamilyInviteItem } from './family_invite_response';
import { MemberItem } from './member_item';

/** With the role and call-name under which the user joins. */
type Acceptance = Pick<FamilyInviteItem, 'familyId' | 'inviteId' | 'roleType' | 'nickname'>;
type Member = Pick<MemberItem, 'id' | 'zqid' | 'roleType' | 'nickname'>;

/** Who belongs to a family, and as what. Changes give the server's code, 0 for success. */
export const FamilyInviteModel = {
  /** 51002: somebody in the family has that call-name. */
  acceptSingleInvite(invitation: Acceptance) {
    return FamilyInviteModel.acceptInvite([invitation]);
  },

  async acceptInvite(invitations: readonly Acceptance[]) {
    const body = invitations.map(({ familyId, inviteId, roleType, nickname }) => ({
      family_id: familyId,
      invite_id: inviteId,
      role_type: roleType,
      nickname,
    }));
    const answer = await callServer('post', '/1/vog/family/invitations/join', { body });
    print('acceptInvite', answer);
    return answer.code;
  },

  /** Nothing if the server refuses. Without an answer that can be read it fails. */
  async getMemberInfo(familyId?: string, zqid?: string) {
    const query = { family_id: familyId, zqid: zqid || undefined };
    const answer = await callServer('get', '/1/vog/family/member', { query });
    print('getMemberInfo', answer);
    if (answer.code === -1) throw new Error('The server has not told of the member');
    return answer.data && MemberItem.fromJson(answer.data);
  },

  /** 14007: a member can only get a role of the same level. */
  async modifyMember(familyId: string, member: Member) {
    const query = { family_id: familyId };
    const body = toJson(member);
    const answer = await callServer('patch', '/1/vog/family/member', { query, body });
    print('modifyMembers', answer);
    return answer.code;
  },

  /** 14008: whoever has created the family stays. Fails for an answer that can't be read. */
  async deleteMembers(familyId: string, members: readonly Member[]) {
    const query = { family_id: familyId };
    const body = members.map(toJson);
    const answer = await callServer('delete', '/1/vog/family/members', { query, body });
    print('deleteMembers', answer);
    if (answer.code === -1 && answer.response?.data) {
      throw new TypeError("The server's answer can't be read");
    }
    return answer.code;
  },
};

function toJson({ id, zqid, roleType, nickname }: Member) {
  return { id, zqid, role_type: roleType, nickname };
}

function print(call: string, { response }: ServerAnswer) {
  console.info(`${call} ${encodeJson(response?.data)}`);
}
