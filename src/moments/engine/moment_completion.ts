import { UploadState } from '../../platform/host_api/upload_channel';
import { retry } from '../../shell/utils/retry';
import { SharedRuns } from '../../toolkit/shared_runs';
import { MomentControllerManager } from '../cards/moment_controller_manager';
import { type FeedItem, MomentStatus } from '../feed_item';
import type { MediaItem } from '../media/media_item';
import type { MomentItem } from '../media/moment_item';
import { phoneUser } from '../phone_user';
import type { MomentModel } from '../stores/moment_model';
import { QivUploader } from '../upload/qiv_uploader';
import { followDeletion, saveLoss, uploadMoments } from './moment_copies';
import { MomentFetcher } from './moment_fetcher';
import { findMomentModel, momentQueue } from './moment_stores';
import { momentsAtWork } from './moments_at_work';
import { findOnThisPhone } from './moved_medias';

/** The fail code of a file that the phone no longer has. */
const lostMedia = 1;

type Entry = 'uploadDone' | 'uploadResume';

/** Whether all files are on the server that the user brings to the moment. */
export const isUploadFinish = (moment: MomentItem) => getOwnMedias(moment).every(isUploaded);

/** Whether failed files keep the family from others that are on the server. */
export function isHeldUp(moment: MomentItem) {
  const medias = getOwnMedias(moment);
  return medias.some(isUploaded) && medias.some((media) => getFailures(media).length > 0);
}

/** Tells the server the files of a moment, which makes it complete for the family. It never fails. */
export async function finishMomentCreate(
  moment: MomentItem,
  entry: Entry,
  gone: readonly MediaItem[] = [],
) {
  try {
    const answer = await retry({
      function: () => tellFiles(moment, entry, gone),
      delayToRetry: 2000,
      message: 'finishMomentCreate action',
    });
    await followAnswer(moment, answer, gone);
  } catch (error) {
    // The moment stays open, and the next resume tries again.
    console.info(`finishMomentCreate failed  ${error}`);
  }
}

/** Those of which the server knows the files, as far as the app has told them since its start. */
const toldMedias = new WeakSet<MediaItem>();

const searches = new SharedRuns<MomentItem, void>();

/**
 * Completes a moment of which only such medias are missing as the phone has lost before their upload,
 * or the family would never see the others.
 */
export async function finishWithoutGone(moment: MomentItem) {
  if (findGone(moment).length === 0) return;
  // Each lost file asks for it, and the phone looks for all of them.
  await searches.run(moment, () => momentsAtWork.hold([moment], () => settleGone(moment)));
}

async function settleGone(moment: MomentItem) {
  // Whoever was busy with it may have settled that.
  const gone = findGone(moment);
  const model = findMomentModel(moment.familyId ?? '');
  if (gone.length === 0 || !model) return;
  const found = await findOnThisPhone(moment, gone);
  if (found?.length === 0) await finishMomentCreate(moment, 'uploadDone', gone);
  else if (found) await uploadAnew(model, moment, found);
  else {
    // That is no failure to tell of, and the family sees the others meanwhile.
    momentQueue.deleteMomentItemList(model.familyId, [moment]);
    const isNews = (media: MediaItem) => isUploaded(media) && !toldMedias.has(media);
    if (getOwnMedias(moment).some(isNews)) await finishMomentCreate(moment, 'uploadDone');
  }
}

async function uploadAnew(model: MomentModel, moment: MomentItem, medias: readonly MediaItem[]) {
  await QivUploader.deleteUpload(medias);
  for (const media of medias) media.uploadInfo = undefined;
  await uploadMoments(model, [moment]);
}

/** The medias that the phone has lost, once no others are missing. */
export function findGone(moment: MomentItem) {
  const medias = getOwnMedias(moment);
  const isReady = medias.every((media) => isGone(media) || isUploaded(media));
  return isReady ? medias.filter(isGone) : [];
}

async function tellFiles(moment: MomentItem, entry: Entry, gone: readonly MediaItem[]) {
  const told = getOwnMedias(moment).filter(isUploaded);
  return { told, card: await MomentFetcher.finishMomentCreate(moment, { entry, gone }) };
}

async function followAnswer(
  moment: MomentItem,
  { told, card }: Awaited<ReturnType<typeof tellFiles>>,
  gone: readonly MediaItem[],
) {
  const { familyId = '', momentId } = moment;
  for (const media of told) toldMedias.add(media);
  if (card.status === MomentStatus.deleted) {
    await followDeletion(familyId, [momentId]);
    return;
  }
  card.dataSource = 'finish_create_update';
  if (card.familyId) void MomentControllerManager.updateCard(card.familyId, card);
  const model = findMomentModel(familyId);
  if (!model) return;
  if (gone.length > 0) {
    // An edit may have added others, so the rest of the copy stays.
    moment.medias = moment.medias.filter((media) => !gone.includes(media));
    await saveLoss(model, [moment], gone);
  }
  const isComplete = getOwnMedias(moment).every(
    (media) => told.includes(media) && hasFile(card, media),
  );
  if (isComplete) await model.closeMomentList([momentId]);
}

const getOwnMedias = ({ medias }: MomentItem) => medias.filter((media) => phoneUser.brings(media));

function isUploaded({ isVideo, uploadInfo }: MediaItem) {
  const hasCover = !isVideo || uploadInfo?.thumbnailUploadInfo?.state === UploadState.Uploaded;
  return uploadInfo?.state === UploadState.Uploaded && hasCover;
}

const isGone = (media: MediaItem) =>
  getFailures(media).some((info) => info?.failCode === lostMedia);

const getFailures = ({ uploadInfo }: MediaItem) =>
  [uploadInfo, uploadInfo?.thumbnailUploadInfo].filter(
    (info) => info?.state === UploadState.Failed,
  );

/** Whether the family misses nothing of the media. Somebody may have taken it out. */
function hasFile(card: FeedItem, { clientId }: MediaItem) {
  const image = card.thumbnails?.find((image) => image?.clientId === clientId);
  if (!image) return true;
  return Boolean(image.fid && (!image.isVideo || card.findVideo(image)?.fid));
}
