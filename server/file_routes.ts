import type { FastifyInstance } from 'fastify';
import type { Album } from './album';
import { readStorageCookie } from './caller';
import { findMember } from './families';
import { getStorageUrl, Refusal } from './requests';
import { sendFile } from './send_file';

/** The address that the app loads a photo or video of a family from. */
export function getFileUrl(fid: string) {
  return getStorageUrl(`/files/${fid}`);
}

/** The families' photos and videos, for their members only. */
export function addFileRoutes(app: FastifyInstance, { accounts, families, files }: Album) {
  app.get<{ Params: { fid: string } }>('/files/:fid', async (request, reply) => {
    const file = files.get(request.params.fid);
    const account = await readStorageCookie(request, accounts);
    const family = file?.family_id && families.get(file.family_id);
    if (!family || !account || !findMember(family, account.uid)) {
      throw new Refusal(403, 'Only for members of the family');
    }
    return sendFile(request, reply, files, file, account);
  });
}
