import type { FastifyInstance } from 'fastify';
import { record, text } from '../src/toolkit/record';
import type { Album } from './album';
import { readStorageCookie } from './caller';
import type { Files } from './files';
import { getStorageUrl, Refusal, read } from './requests';
import { sendFile } from './send_file';

class AvatarRequest extends record({ inviteCode: text('invite_code') }) {}

/** The pictures that an avatar may be, by how they begin in Base64. */
const pictureTypes = [
  ['/9j/', 'image/jpeg'],
  ['iVBORw0KGgo', 'image/png'],
  ['UklGR', 'image/webp'],
] as const;

/** Keeps a picture and gives its id. Anybody may see it, unless it belongs to a family. */
export function addAvatar(files: Files, base64: string, familyId?: string) {
  const [, type] = pictureTypes.find(([start]) => base64.startsWith(start)) ?? [];
  if (!type) throw new Refusal(400, '不支持这种图片');
  return files.add({ type, familyId }, Buffer.from(base64, 'base64'));
}

/** Guests have no cookie: for them the address itself has the code that they were invited with. */
export function getAvatarUrl(id: string, inviteCode?: string) {
  const query = inviteCode ? `?invite_code=${inviteCode}` : '';
  return getStorageUrl(`/avatars/${id}${query}`);
}

/** The avatars of accounts and kids, as the storage gives them. */
export function addAvatarRoutes(app: FastifyInstance, { files, accounts, families }: Album) {
  app.get<{ Params: { id: string } }>('/avatars/:id', async (request, reply) => {
    const picture = files.get(request.params.id);
    if (!picture || picture.moment_id) throw new Refusal(404, 'There is no such picture');
    const account = await readStorageCookie(request, accounts);
    const family = picture.family_id ? families.get(picture.family_id) : undefined;
    if (picture.family_id) {
      const { inviteCode } = read(AvatarRequest, request.query);
      if (!family || !families.isOpenTo(family, account, inviteCode)) {
        throw new Refusal(403, 'Only for the family and those whom it has invited');
      }
    }
    const stranger = { uid: family?.createdBy ?? picture.fid, isStranger: true };
    return sendFile(request, reply, files, picture, account ?? stranger);
  });
}
