import { encodeBase64 } from '../platform/encode_base64';
import { callServer } from '../shell/network/call_server';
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
    const { data } = await callServer('get', '/1/vog/families');
    return data && FamilyData.fromJson({ data });
  },

  async getFamily(familyId: string) {
    const query = { family_id: familyId };
    const { data } = await callServer('get', '/1/vog/family', { query });
    return data && FamilyItem.fromJson(data);
  },

  async getMembers(familyId: string) {
    const query = { family_id: familyId };
    const { data } = await callServer('get', '/1/vog/family/members', { query });
    return data && MemberInfo.fromJson(data);
  },

  /** Whether the user has left the family. */
  async quitFamily(familyId: string) {
    const query = { family_id: familyId };
    const { code } = await callServer('delete', '/1/vog/family/members/quit', { query });
    return code === 0;
  },

  /** Gives the address of the new picture, a PNG. A kid that is yet to be created has no id. */
  async uploadBabyAvatar(
    familyId: string,
    kidId: string | undefined,
    image: Uint8Array<ArrayBuffer>,
  ) {
    const query = {
      family_id: familyId,
      kid_id: kidId || undefined,
      format_type: 'image/png',
      sha1: await getSha1(image),
    };
    const body = encodeBase64(image);
    const { data } = await callServer('post', '/1/vog/avatar', { query, body });
    return (data && AvatarAnswer.fromJson(data).avatarUrl) || undefined;
  },
};

async function getSha1(bytes: Uint8Array<ArrayBuffer>) {
  const digest = new Uint8Array(await crypto.subtle.digest('SHA-1', bytes));
  return Array.from(digest, (byte) => byte.toString(16).padStart(2, '0')).join('');
}
