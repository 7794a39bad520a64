import { encodeJson } from '../platform/encode_json';
import type { HttpResponse } from '../platform/http/http_response';
import { getAnswerCode, getAnswerData } from '../shell/network/server_answer';
import { VogRequestBuilder } from '../shell/network/vog_request_builder';
import { integer, record } from '../toolkit/record';
import type { FamilyInviteItem } from './family_invite_response';
import { MemberItem } from './member_item';

/** With the role and call-name under which the user joins. */
type Acceptance = Pick<FamilyInviteItem, 'familyId' | 'inviteId' | 'roleType' | 'nickname'>;
type Member = Pick<MemberItem, 'id' | 'zqid' | 'roleType' | 'nickname'>;

class Answer extends record({ code: integer('code') }) {}

/** Who belongs to a family, and as what. Changes give the server's code, 0 for success. */
export const FamilyInviteModel = {
  /** 51002: somebody in the family has that call-name. */
  acceptSingleInvite(invitation: Acceptance) {
    return FamilyInviteModel.acceptInvite([invitation]);
  },

  async acceptInvite(invitations: readonly Acceptance[]) {
    const data = invitations.map(({ familyId, inviteId, roleType, nickname }) => ({
      family_id: familyId,
      invite_id: inviteId,
      role_type: roleType,
      nickname,
    }));
    const builder = new VogRequestBuilder().build();
    const answer = await builder.post('/1/vog/family/invitations/join', { data });
    print('acceptInvite', answer);
    return getAnswerCode(answer);
  },

  /** Nothing if the server refuses. Without an answer that can be read it fails. */
  async getMemberInfo(familyId?: string, zqid?: string) {
    const queryParameters = { family_id: familyId, zqid: zqid || undefined };
    const builder = new VogRequestBuilder().build();
    const answer = await builder.get('/1/vog/family/member', { queryParameters });
    print('getMemberInfo', answer);
    if (!answer) throw new Error('The server has not told of the member');
    const data = readCode(answer) === 0 ? getAnswerData(answer) : undefined;
    return data && MemberItem.fromJson(data);
  },

  /** 14007: a member can only get a role of the same level. */
  async modifyMember(familyId: string, member: Member) {
    const builder = new VogRequestBuilder().addQueryParameter('family_id', familyId).build();
    const answer = await builder.patch('/1/vog/family/member', { data: toJson(member) });
    print('modifyMembers', answer);
    return getAnswerCode(answer);
  },

  /** Fails for an answer that can't be read. */
  async deleteMembers(familyId: string, members: readonly Member[]) {
    const builder = new VogRequestBuilder().addQueryParameter('family_id', familyId).build();
    const answer = await builder.delete('/1/vog/family/members', { data: members.map(toJson) });
    print('deleteMembers', answer);
    return readCode(answer);
  },
};

function toJson({ id, zqid, roleType, nickname }: Member) {
  return { id, zqid, role_type: roleType, nickname };
}

/** Like `getAnswerCode`, but it fails for a body that can't be read. */
function readCode(answer: HttpResponse | undefined) {
  return answer?.data ? (Answer.fromJson(answer.data).code ?? -1) : -1;
}

function print(call: string, answer: HttpResponse | undefined) {
  console.info(`${call} ${encodeJson(answer?.data)}`);
}
