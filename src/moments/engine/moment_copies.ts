import { MomentControllerManager } from '../cards/moment_controller_manager';
import type { FeedItem } from '../feed_item';
import type { MediaItem } from '../media/media_item';
import type { MomentItem } from '../media/moment_item';
import { FeedItemWrapper } from '../published/feed_item_wrapper';
import { MomentUploadState } from '../queue/queue_state';
import { getPendingRecordIds } from '../queue/upload_units';
import type { MomentModel } from '../stores/moment_model';
import { QivUploader } from '../upload/qiv_uploader';
import { UploadSwitchConfig } from '../upload/upload_switch_config';
import { momentNotifier } from './moment_notifier';
import { findMomentModel, momentQueue } from './moment_stores';
import { startWatch } from './start_watch';

// What the phone has of published moments, in three places: the store, the family's run, and the
// uploader. A change goes through them in this order, since a run waits for each upload of a stored
// moment. A store that can't write now does so later, and stops nothing.

/**
 * Makes the phone's copy of a moment what the server has answered. Gives the phone's own medias that
 * it has lost.
 */
export function followCard(moment: MomentItem, card: FeedItem) {
  const { medias } = moment;
  const { mediaWrappers } = new FeedItemWrapper(moment.familyId, card, moment);
  for (const { feedImage, mediaItem } of mediaWrappers) {
    if (mediaItem) mediaItem.serverIndex = feedImage?.index;
  }
  moment.medias = mediaWrappers.map((wrapper) => wrapper.buildLocalMediaRecord());
  moment.momentId = card.id ?? moment.momentId;
  moment.momentTime = card.publishTime;
  moment.momentContent = card.content ?? '';
  return medias.filter((media) => media.isNotEmpty && !moment.medias.includes(media));
}

/** Has the phone upload what these moments still lack, once the family may. Gives how long the steps took. */
export async function uploadMoments(model: MomentModel, wanted: readonly MomentItem[]) {
  const lap = startWatch();
  // Somebody else may have logged in meanwhile.
  const open = new Set(model.getOpenMomentItems());
  const moments = wanted.filter((moment) => open.has(moment));
  // No pause finds them before their moments are in the run.
  await QivUploader.createUploadList(moments, { pauseUpload: true }).catch(reportError);
  const uploadAdd = lap();
  await model.updateMomentList(moments).catch(reportError);
  const momentUpdate = lap();
  // The run can't end before all have joined it.
  momentQueue.startUpload();
  for (const moment of moments) momentQueue.addMomentItem(moment);
  momentQueue.endUpload();
  const queueAdd = lap();
  resumeUploads(model.familyId, getPendingRecordIds(moments));
  return { uploadAdd, momentUpdate, queueAdd };
}

/** Lets uploads go on, unless there is a reason for the family to wait. */
export function resumeUploads(familyId: string, recordIds: readonly string[]) {
  const mayRun = UploadSwitchConfig.uploadSwitchFamilyEnable(familyId);
  if (mayRun && recordIds.length > 0) void QivUploader.resumeUploads(recordIds);
}

/** Saves moments that have lost these medias of the phone. One without any is no longer of use here. */
export async function saveLoss(
  model: MomentModel,
  moments: readonly MomentItem[],
  medias: readonly MediaItem[],
) {
  const isOfUse = (moment: MomentItem) => moment.medias.some(({ isNotEmpty }) => isNotEmpty);
  const kept = moments.filter(isOfUse);
  if (kept.length > 0) await model.updateMomentList(kept).catch(reportError);
  for (const moment of kept) momentQueue.updateMomentItem(moment);
  const useless = moments.filter((moment) => !isOfUse(moment));
  await forgetMoments(model, useless).catch(reportError);
  for (const moment of moments) {
    // They may have been all that has failed. A forgotten moment has no state.
    const state = momentQueue.getMomentItemUploadState(moment);
    const { done, notQueued } = MomentUploadState;
    if (state === done || state === notQueued) momentNotifier.onMomentUploadState(moment, true);
  }
  await QivUploader.deleteUpload(medias);
}

/** Takes moments off the phone. The server may still have them. */
export async function forgetMoments(model: MomentModel, moments: readonly MomentItem[]) {
  const known = moments.filter((moment) => model.getMomentItem(moment.momentId) === moment);
  if (known.length === 0) return;
  await model.deleteMomentList(known);
  momentQueue.deleteMomentItemList(model.familyId, known);
  await QivUploader.deleteUpload(known.flatMap(({ medias }) => medias));
}

/** Follows the server, which has deleted these moments. */
export async function followDeletion(
  familyId: string,
  momentIds: readonly string[],
  source?: string,
) {
  void MomentControllerManager.deleteCard(familyId, momentIds, source);
  const model = findMomentModel(familyId);
  const moments = momentIds.flatMap((id) => model?.getMomentItem(id) ?? []);
  // Where nobody has just deleted them, it may be the late end of a backup that was stopped.
  if (source) await model?.settle(moments.flatMap(({ medias }) => medias));
  if (model) await forgetMoments(model, moments).catch(reportError);
  for (const id of momentIds) momentNotifier.onMomentDelete(familyId, id);
}
