import { createHash, randomUUID } from 'node:crypto';
import { readFile } from 'node:fs/promises';
import sharp from 'sharp';
import type { Owner } from './account';

interface Moment {
  readonly time: number;
  readonly text: string;
  readonly photos?: number;
  /** After the photos. */
  readonly hasVideo?: boolean;
}

/** Publishes moments with photos, each of another colour. Gives their ids. */
export async function publishMoments(owner: Owner, familyId: string, moments: readonly Moment[]) {
  const sent = moments.map(({ time, text, photos = 0, hasVideo }) => ({
    client_id: randomUUID(),
    moment_time: time,
    content: {
      text,
      files: [...Array(photos).fill(1), ...(hasVideo ? [3] : [])].map((src_file_type, index) => ({
        index,
        src_file_type,
        client_id: randomUUID(),
      })),
    },
  }));
  const path = `/2/vog/moment/precreate/multi?family_id=${familyId}`;
  const created = await owner.call<{ id: string }[]>('POST', path, sent);
  const ids = created.map(({ id }) => id);
  await Promise.all(
    moments.map((moment, index) => uploadFiles(owner, familyId, ids[index] ?? '', moment)),
  );
  return ids;
}

async function uploadFiles(
  owner: Owner,
  familyId: string,
  momentId: string,
  { photos = 0, hasVideo }: Moment,
) {
  const uploadNext = () => uploadPhoto(owner, familyId, momentId);
  const files = [];
  for (let index = 0; index < photos; index++) files.push({ index, ...(await uploadNext()) });
  if (hasVideo) {
    const video = await upload(owner, familyId, momentId, await readFile(videoPath), 'video/mp4');
    files.push({ index: photos, ...video, poster_fid: (await uploadNext()).fid });
  }
  if (files.length) await finishMoment(owner, familyId, momentId, files);
}

/** Tells which files belong to the medias with these indexes. */
export function finishMoment(
  owner: Owner,
  familyId: string,
  momentId: string,
  files: readonly { index: number; fid: string }[],
) {
  const path = `/2/vog/moment/finish?family_id=${familyId}&moment_id=${momentId}`;
  return owner.call('PATCH', path, { content: { files } });
}

/** Brings a new photo for the moment. */
export async function uploadPhoto(owner: Owner, familyId: string, momentId: string) {
  return upload(owner, familyId, momentId, await createPhoto(), 'image/jpeg');
}

async function upload(
  owner: Owner,
  familyId: string,
  momentId: string,
  file: Buffer,
  type: string,
) {
  const { upload_id } = await owner.post<{ upload_id: string }>('file/upload/pre', {
    space_id: familyId,
    parent_id: momentId,
    hash: createHash('sha256').update(file).digest('hex'),
    size: file.length,
    content_type: type,
  });
  await owner.call('POST', `/1/vog/file/upload/auth?upload_id=${upload_id}&offset=0`, file);
  return owner.post<{ fid: string }>('file/upload/finish', { upload_id });
}

const videoPath = 'public/packages/user/assets/welcome.mp4';

function createPhoto() {
  const [r, g, b] = crypto.getRandomValues(new Uint8Array(3));
  const create = { width: 800, height: 600, channels: 3, background: { r, g, b } } as const;
  return sharp({ create }).jpeg().toBuffer();
}
