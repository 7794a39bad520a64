import { createHash, randomUUID } from 'node:crypto';
import sharp from 'sharp';
import type { Owner } from './account';

interface Moment {
  readonly time: number;
  readonly text: string;
  readonly photos?: number;
}

/** Publishes moments with photos, each of another colour. Gives their ids. */
export async function publishMoments(owner: Owner, familyId: string, moments: readonly Moment[]) {
  const sent = moments.map(({ time, text, photos = 0 }) => ({
    client_id: randomUUID(),
    moment_time: time,
    content: {
      text,
      files: Array.from({ length: photos }, (_, index) => ({
        index,
        src_file_type: 1,
        client_id: randomUUID(),
      })),
    },
  }));
  const path = `/2/vog/moment/precreate/multi?family_id=${familyId}`;
  const created = await owner.call<{ id: string }[]>('POST', path, sent);
  const ids = created.map(({ id }) => id);
  await Promise.all(
    ids.map((id, index) => uploadPhotos(owner, familyId, id, moments[index]?.photos ?? 0)),
  );
  return ids;
}

async function uploadPhotos(owner: Owner, familyId: string, momentId: string, count: number) {
  const files = [];
  for (let index = 0; index < count; index++) {
    files.push({ index, ...(await uploadPhoto(owner, familyId, momentId)) });
  }
  const path = `/2/vog/moment/finish?family_id=${familyId}&moment_id=${momentId}`;
  if (count) await owner.call('PATCH', path, { content: { files } });
}

async function uploadPhoto(owner: Owner, familyId: string, momentId: string) {
  const [r, g, b] = crypto.getRandomValues(new Uint8Array(3));
  const create = { width: 800, height: 600, channels: 3, background: { r, g, b } } as const;
  const photo = await sharp({ create }).jpeg().toBuffer();
  const { upload_id } = await owner.post<{ upload_id: string }>('file/upload/pre', {
    space_id: familyId,
    parent_id: momentId,
    hash: createHash('sha256').update(photo).digest('hex'),
    size: photo.length,
    content_type: 'image/jpeg',
  });
  await owner.call('POST', `/1/vog/file/upload/auth?upload_id=${upload_id}&offset=0`, photo);
  return owner.post<{ fid: string }>('file/upload/finish', { upload_id });
}
