import type { HttpResponse } from '../../platform/http/http_response';
import { getAnswerData } from '../../shell/network/server_answer';
import { VogRequestBuilder } from '../../shell/network/vog_request_builder';
import { isMap } from '../../toolkit/record';
import { InvitationCodeResult, InvitationResult } from '../invitation_result';
import type { RelationshipEditInfo } from '../relationship_edit_info';

/** Invites relatives by their phone numbers. Gives nothing if it fails, but never fails itself. */
export async function sendInvitation(
  familyId: string,
  rows: readonly RelationshipEditInfo[],
  { abType }: { abType?: string } = {},
) {
  const queryParameters = { family_id: familyId, ab_type: abType };
  const data = rows.map((row) => row.toInviteJsonMap());
  const builder = new VogRequestBuilder().build();
  const answer = await builder.post('/1/vog/family/invitations', { data, queryParameters });
  return readResult(InvitationResult, answer);
}

/** Makes an invitation for whoever gets its link or code. Fails as little as `sendInvitation`. */
export async function sendInvitationByCode(familyId: string, roleType: string, nickname: string) {
  const queryParameters = { family_id: familyId };
  const data = { role_type: roleType, nickname };
  const path = '/1/vog/family/invitations/by_invite_code';
  const answer = await new VogRequestBuilder().build().post(path, { data, queryParameters });
  return readResult(InvitationCodeResult, answer);
}

/** With the status 400 the server tells what is taken, and by whom. */
function readResult<Result extends InvitationResult | InvitationCodeResult>(
  type: { fromJson(json: unknown): Result },
  answer: HttpResponse | undefined,
) {
  const success = answer?.status !== 400;
  const body = answer?.data;
  const data = success ? getAnswerData(answer) : isMap(body) && body.data;
  if (!data) return undefined;
  try {
    return Object.assign(type.fromJson(data), { success });
  } catch (error) {
    console.info(error);
    return undefined;
  }
}
