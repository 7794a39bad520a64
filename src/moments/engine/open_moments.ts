import { MomentStatus } from '../feed_item';
import type { MediaItem } from '../media/media_item';
import type { MomentItem } from '../media/moment_item';
import { phoneUser } from '../phone_user';
import { MomentUploadState } from '../queue/queue_state';
import type { MomentModel } from '../stores/moment_model';
import { lacksUpload } from '../upload/qiv_uploader';
import { handOver } from './hand_over';
import { multiLoadMomentInfo } from './moment_command';
import {
  findGone,
  finishMomentCreate,
  finishWithoutGone,
  isHeldUp,
  isUploadFinish,
} from './moment_completion';
import { followCard, followDeletion, saveLoss, uploadMoments } from './moment_copies';
import { isLocalId } from './moment_fetcher';
import { findMomentModel, momentQueue, openMomentModel } from './moment_stores';
import { momentsAtWork } from './moments_at_work';
import { withdrawMoments } from './withdrawals';

/**
 * Each of the family's open moments takes up the first step that it lacks, unless somebody is busy with
 * it. Whatever has kept it from that, as the end of the app, has come between two steps.
 */
export async function takeUpMoments(familyId: string) {
  const model = await openMomentModel(familyId);
  void withdrawMoments(model);
  const moments = model.getOpenMomentItems().filter((moment) => !momentsAtWork.has(moment));
  const created = moments.filter(({ momentId }) => !isLocalId(momentId));
  const local = moments.filter(({ momentId }) => isLocalId(momentId));
  // Another phone may have taken out what has failed, while this one was off.
  const isDoubtful = (moment: MomentItem) => hasUnknownMedia(moment) || isHeldUp(moment);
  const doubtful = created.filter(isDoubtful);
  const certain = created.filter((moment) => !isDoubtful(moment));
  await Promise.all([
    local.length > 0 &&
      momentsAtWork.hold(local, () => handOver(model, local, { firstAuthScan: true })),
    settleEdits(model, doubtful),
    goOn(model, certain),
  ]);
}

/** Other phones have changed these moments. Open ones may no longer have what they wait for. */
export async function followChanges(familyId: string, momentIds: readonly (string | undefined)[]) {
  const model = findMomentModel(familyId);
  if (!model) return;
  const open = model.getOpenMomentItems();
  const changed = open.filter(({ momentId }) => momentIds.includes(momentId));
  await settleEdits(model, changed, { isNews: true });
}

/** Whether an edit has added a media, and nobody has heard what the server makes of it. */
const hasUnknownMedia = ({ medias }: MomentItem) =>
  medias.some((media) => phoneUser.brings(media) && media.serverIndex === undefined);

/**
 * Asks the server what edits have made of these moments, also those of other phones. If one has just
 * told of its change, no scan offers again what it has deleted.
 */
async function settleEdits(
  model: MomentModel,
  moments: readonly MomentItem[],
  { isNews = false } = {},
) {
  const { familyId } = model;
  await momentsAtWork.hold(moments, async () => {
    const kept: MomentItem[] = [];
    const lost: MediaItem[] = [];
    const deletedIds: string[] = [];
    for (const [place, card] of (await multiLoadMomentInfo(familyId, moments)).entries()) {
      const moment = moments[place];
      if (!moment || !card) continue;
      if (card.status === MomentStatus.deleted) deletedIds.push(moment.momentId);
      else {
        kept.push(moment);
        lost.push(...followCard(moment, card));
      }
    }
    await followDeletion(familyId, deletedIds, isNews ? 'HXM_DELETE' : undefined);
    // What the server has never had is still wanted.
    if (isNews) await model.settle(lost.filter(({ serverIndex }) => serverIndex !== undefined));
    await saveLoss(model, kept, lost);
  });
  await goOn(model, moments);
}

/** Brings those of the moments that are open from the uploads to the completion. */
export async function goOn(model: MomentModel, moments: readonly MomentItem[]) {
  const open = new Set(model.getOpenMomentItems());
  const settled = moments.filter((moment) => open.has(moment) && !hasUnknownMedia(moment));
  const unfinished = settled.filter((moment) => !isUploadFinish(moment));
  const stuck = unfinished.filter(
    (moment) =>
      moment.medias.some(lacksUpload) ||
      (momentQueue.getMomentItemUploadState(moment) === MomentUploadState.notQueued &&
        findGone(moment).length === 0),
  );
  if (stuck.length > 0) await momentsAtWork.hold(stuck, () => uploadMoments(model, stuck));
  for (const moment of settled) {
    if (isUploadFinish(moment)) void finishMomentCreate(moment, 'uploadResume');
    else void finishWithoutGone(moment);
  }
}
