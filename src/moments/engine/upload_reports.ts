import { UploadState } from '../../platform/host_api/upload_channel';
import type { MediaItem } from '../media/media_item';
import type { MomentItem } from '../media/moment_item';
import { phoneUser } from '../phone_user';
import { MomentUploadState } from '../queue/queue_state';
import type { UploadReport } from '../upload/upload_report';
import { VogUploadStat } from '../upload/vog_upload_stat';
import { takeUpLater } from './backup_control';
import { finishMomentCreate, finishWithoutGone, isUploadFinish } from './moment_completion';
import { followDeletion } from './moment_copies';
import { momentNotifier } from './moment_notifier';
import { findMomentItem, findMomentModel, getMomentItems, momentQueue } from './moment_stores';
import { uploadProgress } from './upload_progress';

/** The server's answer to a file for a deleted moment. */
const deletedStatus = 410;

/** Takes what the phone tells of one file to its media, and to all that wait for it. */
export async function onUploadStateChange(report: UploadReport) {
  const { recordId, parentId, fid, failCode, totalTime } = report;
  // One that the phone doesn't know, as when the app's data has come from another, is still to be sent.
  const state = parentId ? report.state : UploadState.Created;
  const moment = findMoment(report);
  const media = moment && findMediaItem(moment, recordId);
  const info = media && findInfo(media, recordId);
  if (!info) return;
  Object.assign(info, { state, fid, failCode, totalTime });
  if (info === media.uploadInfo) media.uploadInfo.format = report.contentType;
  momentNotifier.onMomentMediaStatusUpdate(moment, media, report);
  const isOwnResult = state === UploadState.Uploaded && phoneUser.brings(media);
  const isLast = isOwnResult && isUploadFinish(moment);

  const { familyId = '', momentId } = moment;
  if (!parentId) {
    info.recordId = undefined;
    takeUpLater(familyId);
  }
  // What the disk refuses counts all the same.
  await findMomentModel(familyId)?.updateMedia(moment, media).catch(reportError);
  // Only now, so that thousands of reports at once, as after a night, don't become as many requests.
  if (isLast) void finishMomentCreate(moment, 'uploadDone');
  // A resume that was on its way when the file failed has begun it anew.
  const hasFailed = state === UploadState.Failed;
  const isRevived =
    !hasFailed && momentQueue.getMomentItemUploadState(moment) === MomentUploadState.failed;
  if (isRevived) momentQueue.addMomentItem(moment);
  // First, so that nobody is told of failures that the app settles by itself.
  if (hasFailed && failCode === deletedStatus) await followDeletion(familyId, [momentId]);
  else await finishWithoutGone(moment);
  momentQueue.updateDetailByUploadState(moment, media);
  uploadProgress.update(familyId);
  VogUploadStat.statFile(report);
}

/** How far the upload of the gallery's photo or video is, `notQueued` if there is none. */
export function findMediaUploadStateByIdentifier(familyId: string, identifier: string) {
  const media = findMomentModel(familyId)?.getMediaItem(identifier);
  const state = media?.isNotEmpty ? media.uploadInfo?.state : undefined;
  return state ?? MomentUploadState.notQueued;
}

function findMoment({ spaceId = '', parentId, recordId }: UploadReport) {
  if (parentId) return findMomentItem(spaceId, parentId);
  // Of an upload that it doesn't know, the phone can't tell the moment.
  return getMomentItems().find((moment) => findMediaItem(moment, recordId));
}

/** The media that the upload brings, or whose cover it brings. */
function findMediaItem({ medias }: MomentItem, recordId: string | undefined) {
  return medias.find((media) => findInfo(media, recordId));
}

function findInfo({ isVideo, uploadInfo }: MediaItem, recordId: string | undefined) {
  // The medias of other phones have empty ones.
  if (!recordId || !uploadInfo) return undefined;
  if (uploadInfo.recordId === recordId) return uploadInfo;
  const cover = isVideo ? uploadInfo.thumbnailUploadInfo : undefined;
  return cover?.recordId === recordId ? cover : undefined;
}
