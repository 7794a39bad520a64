import { UploadState } from '../../platform/host_api/upload_channel';
import type { MediaItem } from '../media/media_item';
import type { MomentItem } from '../media/moment_item';
import { phoneUser } from '../phone_user';

/**
 * The files that the user brings with a media: its own, and of a video the cover. One that the uploader
 * doesn't know yet has no record. What is published already brings none.
 */
function getUnits(media: MediaItem) {
  if (!phoneUser.brings(media)) return [];
  const { isVideo, uploadInfo } = media;
  const cover = isVideo ? uploadInfo?.thumbnailUploadInfo : undefined;
  return cover ? [uploadInfo, cover] : [uploadInfo];
}

/** The upload records of the files that these moments bring. */
export function getUploadRecords(moments: readonly MomentItem[]) {
  return moments.flatMap(({ medias }) => medias.flatMap(getUnits)).flatMap((unit) => unit ?? []);
}

/** Ids of the uploads without a result. */
export const getPendingRecordIds = (moments: readonly MomentItem[]) =>
  getUploadRecords(moments).flatMap(({ state, recordId }) =>
    state !== UploadState.Failed && state !== UploadState.Uploaded && recordId ? recordId : [],
  );

/** Ids of the failed uploads. */
export const getFailedRecordIds = (moments: readonly MomentItem[]) =>
  getUploadRecords(moments).flatMap(({ state, recordId }) =>
    state === UploadState.Failed && recordId ? recordId : [],
  );

/** Ids of the uploads of medias that are whole on the server. */
export const getDoneRecordIds = ({ medias }: MomentItem) =>
  medias
    .map(getUnits)
    .filter((units) => units.every((unit) => unit?.state === UploadState.Uploaded))
    .flatMap((units) => units.flatMap((unit) => unit?.recordId ?? []));

/** How far the upload of a moment is, in files. */
export class MomentQueueItemUploadInfo {
  readonly unitCount: number;
  readonly successCount: number;
  readonly failedCount: number;

  constructor({ medias }: MomentItem, earlierRecordIds: ReadonlySet<string>) {
    const units = medias
      .flatMap(getUnits)
      .filter((unit) => !earlierRecordIds.has(unit?.recordId ?? ''));
    this.unitCount = units.length;
    this.successCount = units.filter((unit) => unit?.state === UploadState.Uploaded).length;
    this.failedCount = units.filter((unit) => unit?.state === UploadState.Failed).length;
  }

  /** Whether each file has its result. */
  get finish() {
    return this.successCount + this.failedCount === this.unitCount;
  }
}
