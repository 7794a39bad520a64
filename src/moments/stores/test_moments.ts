/*
 * Builds photos, videos and moments for tests, and makes a table fail on demand. Record ids come
 * from the path, so a test knows them beforehand, and a video is a photo with its type changed and
 * a cover upload added.
 */
import { openDatabase } from '../../platform/database';
import { MediaType } from '../../platform/host_api/gallery_channel';
import { MediaItem } from '../media/media_item';
import { MomentItem } from '../media/moment_item';
import { ThumbnailUploadInfo, UploadInfo } from '../media/upload_info';

/** A photo whose upload has got so far. */
export const buildPhoto = (path: string, state?: number) =>
  MediaItem.of({
    path,
    mediaType: MediaType.photo,
    uploadInfo: UploadInfo.of({ recordId: path, state }),
  });

export function buildVideo(path: string, state?: number, coverState?: number) {
  const video = buildPhoto(path, state);
  video.mediaType = MediaType.video;
  // For the path `/b` the video has the id `/b` and its cover `/b cover`.
  const cover = ThumbnailUploadInfo.of({ recordId: `${path} cover`, state: coverState });
  Object.assign(video.uploadInfo ?? {}, { thumbnailUploadInfo: cover });
  return video;
}

export function buildMoment(familyId: string, momentId: string, medias: MediaItem[]) {
  const moment = new MomentItem(1000, momentId);
  return Object.assign(moment, { familyId, medias });
}

/** Has a table refuse all new rows, as a full disk would. Gives what ends that. */
export async function refuseRows(name: string, table: string) {
  const database = await openDatabase(name, '');
  await database.run(
    `CREATE TRIGGER full BEFORE INSERT ON ${table} BEGIN SELECT RAISE(ABORT, 'full'); END`,
  );
  // The trigger's name is fixed, so refusing rows again in the same database fails until this has
  // run.
  return () => database.run('DROP TRIGGER full');
}
