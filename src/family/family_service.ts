import { encodeBase64 } from '../platform/encode_base64';
import { getAnswerCode, getAnswerData } from '../shell/network/server_answer';
import { VogRequestBuilder } from '../shell/network/vog_request_builder';
import { record, text } from '../toolkit/record';
import { FamilyData, FamilyItem } from './family_item';
import { MemberInfo } from './member_item';

class AvatarAnswer extends record({ avatarUrl: text('avatar_url') }) {}

/**
 * The server's families. Without an answer, or refused, a call gives nothing; an answer that can't
 * be read fails it.
 */
export const FamilyService = {
  /** Asks the server each time. `FamilyModel` keeps what it has answered. */
  async getFamilies() {
    const data = await read('/1/vog/families');
    return data && FamilyData.fromJson({ data });
  },

  async getFamily(familyId: string) {
    const data = await read('/1/vog/family', { family_id: familyId });
    return data && FamilyItem.fromJson(data);
  },

  async getMembers(familyId: string) {
    const data = await read('/1/vog/family/members', { family_id: familyId });
    return data && MemberInfo.fromJson(data);
  },

  /** Whether the user has left the family. */
  async quitFamily(familyId: string) {
    const queryParameters = { family_id: familyId };
    const builder = new VogRequestBuilder().build();
    const answer = await builder.delete('/1/vog/family/members/quit', { queryParameters });
    return getAnswerCode(answer) === 0;
  },

  /** Gives the address of the new picture, a PNG. A kid that is yet to be created has no id. */
  async uploadBabyAvatar(
    familyId: string,
    kidId: string | undefined,
    image: Uint8Array<ArrayBuffer>,
  ) {
    const queryParameters = {
      family_id: familyId,
      kid_id: kidId || undefined,
      format_type: 'image/png',
      sha1: await getSha1(image),
    };
    const builder = new VogRequestBuilder().build();
    const data = encodeBase64(image);
    const answer = getAnswerData(await builder.post('/1/vog/avatar', { data, queryParameters }));
    return (answer && AvatarAnswer.fromJson(answer).avatarUrl) || undefined;
  },
};

async function read(path: string, queryParameters?: Record<string, string>) {
  return getAnswerData(await new VogRequestBuilder().build().get(path, { queryParameters }));
}

async function getSha1(bytes: Uint8Array<ArrayBuffer>) {
  const digest = new Uint8Array(await crypto.subtle.digest('SHA-1', bytes));
  return Array.from(digest, (byte) => byte.toString(16).padStart(2, '0')).join('');
}
