import { callServer, type ServerAnswer } from '../../shell/network/call_server';
import { isMap } from '../../toolkit/record';
import { InvitationCodeResult, InvitationResult } from '../invitation_result';
import type { RelationshipEditInfo } from '../relationship_edit_info';

/** Invites relatives by their phone numbers. Gives nothing if it fails, but never fails itself. */
export async function sendInvitation(
  familyId: string,
  rows: readonly RelationshipEditInfo[],
  { abType }: { abType?: string } = {},
) {
  const query = { family_id: familyId, ab_type: abType };
  const body = rows.map((row) => row.toInviteJsonMap());
  const answer = await callServer('post', '/1/vog/family/invitations', { query, body });
  return readResult<InvitationResult>(InvitationResult, answer);
}

/** Makes an invitation for whoever gets its link or code. Fails as little as `sendInvitation`. */
export async function sendInvitationByCode(familyId: string, roleType: string, nickname: string) {
  const query = { family_id: familyId };
  const body = { role_type: roleType, nickname };
  const path = '/1/vog/family/invitations/by_invite_code';
  return readResult(InvitationCodeResult, await callServer('post', path, { query, body }));
}

/** With the status 400 the server tells what is taken, and by whom. */
function readResult<Result extends InvitationResult | InvitationCodeResult>(
  type: { fromJson(json: unknown): Result },
  { data, response }: ServerAnswer,
) {
  const success = response?.status !== 400;
  const refusal = isMap(response?.data) ? response.data.data : undefined;
  const result = success ? data : refusal;
  if (!result) return undefined;
  try {
    return Object.assign(type.fromJson(result), { success });
  } catch (error) {
    console.info(error);
    return undefined;
  }
}
