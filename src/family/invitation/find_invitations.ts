import type { HttpResponse } from '../../platform/http/http_response';
import { getAnswerCode, getAnswerData } from '../../shell/network/server_answer';
import { VogRequestBuilder } from '../../shell/network/vog_request_builder';
import {
  FamilyInviteCodeResponse,
  type FamilyInviteItem,
  FamilyInviteResponse,
} from '../family_invite_response';

/** The invitations to the phone number of the account, nothing without an answer. */
export async function getFamilyInviteList() {
  const answer = await new VogRequestBuilder().build().get('/1/vog/family/invitations');
  const data = getAnswerData(answer);
  return data && FamilyInviteResponse.fromJson({ data });
}

/** The invitation with a code. The answer is empty if there is none, and missing if nobody knows. */
export async function getFamilyInviteListByCode(code: string) {
  const builder = new VogRequestBuilder().addQueryParameter('invite_code', code).build();
  const answer = await builder.get('/1/vog/family/invitations/by_invite_code');
  if (!isAboutCode(answer)) return undefined;
  try {
    return FamilyInviteCodeResponse.fromJson({ data: getAnswerData(answer) });
  } catch (error) {
    // Asked again, the server would only tell the same.
    console.info(error);
    return new FamilyInviteCodeResponse();
  }
}

/** A server that is in trouble, or doesn't know the phone, says nothing about an invitation. */
function isAboutCode(answer: HttpResponse | undefined) {
  return getAnswerCode(answer) !== -1 && answer?.status !== 401 && Number(answer?.status) < 500;
}

/** Whether the server has taken the refusal. An invitation with a code is for others too. */
export async function refuseFamilyInvite(invitation?: FamilyInviteItem) {
  if (!invitation?.srcByUid) return false;
  const { familyId, inviteId } = invitation;
  const queryParameters = { family_id: familyId, invite_id: inviteId };
  const builder = new VogRequestBuilder().build();
  const answer = await builder.post('/1/vog/family/invitations/refuse', { queryParameters });
  return getAnswerCode(answer) === 0;
}
