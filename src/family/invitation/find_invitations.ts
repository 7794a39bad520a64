import { callServer, type ServerAnswer } from '../../shell/network/call_server';
import {
  FamilyInviteCodeResponse,
  type FamilyInviteItem,
  FamilyInviteResponse,
} from '../family_invite_response';

/** The invitations to the phone number of the account, nothing without an answer. */
export async function getFamilyInviteList() {
  const { data } = await callServer('get', '/1/vog/family/invitations');
  return data && FamilyInviteResponse.fromJson({ data });
}

/** The invitation with a code. The answer is empty if there is none, and missing if nobody knows. */
export async function getFamilyInviteListByCode(code: string) {
  const query = { invite_code: code };
  const answer = await callServer('get', '/1/vog/family/invitations/by_invite_code', { query });
  if (!isAboutCode(answer)) return undefined;
  try {
    return FamilyInviteCodeResponse.fromJson({ data: answer.data });
  } catch (error) {
    // Asked again, the server would only tell the same.
    console.info(error);
    return new FamilyInviteCodeResponse();
  }
}

/** A server that is in trouble, or doesn't know the phone, says nothing about an invitation. */
function isAboutCode({ code, response }: ServerAnswer) {
  return code !== -1 && response?.status !== 401 && Number(response?.status) < 500;
}

/** Whether the server has taken the refusal. An invitation with a code is for others too. */
export async function refuseFamilyInvite(invitation?: FamilyInviteItem) {
  if (!invitation?.srcByUid) return false;
  const { familyId, inviteId } = invitation;
  const query = { family_id: familyId, invite_id: inviteId };
  const { code } = await callServer('post', '/1/vog/family/invitations/refuse', { query });
  return code === 0;
}
