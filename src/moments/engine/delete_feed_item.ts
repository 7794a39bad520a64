import { MomentControllerManager } from '../cards/moment_controller_manager';
import { MomentStatus } from '../feed_item';
import type { MomentItem } from '../media/moment_item';
import { phoneUser } from '../phone_user';
import { MomentQueueActiveState, MomentUploadState, SwitchCode } from '../queue/queue_state';
import { callAboutMoments } from './call_about_moments';
import { followCard, followDeletion, forgetMoments, saveLoss } from './moment_copies';
import { MomentFetcher } from './moment_fetcher';
import { findMomentModel, momentQueue } from './moment_stores';
import { momentsAtWork } from './moments_at_work';
import { goOn } from './open_moments';

/**
 * Deletes a published moment for the whole family. False if it is still there, as when somebody has
 * edited it since that revision.
 */
export async function deleteFeedItem(familyId: string, momentId: string, revision?: string) {
  const model = findMomentModel(familyId);
  // Already now, as its uploads may hear of the deletion before this call does.
  await model?.settle(model.getMomentItem(momentId)?.medias ?? []);
  const query = { moment_id: momentId, revision };
  const { code } = await callAboutMoments(familyId, 'delete', '/1/vog/moment', { query });
  if (code !== 0) return false;
  await followDeletion(familyId, [momentId], 'DELETE_FEED');
  return true;
}

/**
 * Stops a backup that has failed, or that waits for Wi-Fi. What the phone was still to bring is
 * taken back: moments that have something else stay, the others are deleted. Gives whether that is done.
 */
export async function discardCurrentMomentQueue(familyId: string) {
  const model = findMomentModel(familyId);
  const state = momentQueue.currentActiveState(familyId);
  const mayStop =
    state === MomentQueueActiveState.waitFailConfirm || state === SwitchCode.mobileNetwork;
  if (!model || !mayStop) return false;
  const left = momentQueue
    .currentMomentItemList(familyId)
    .filter((moment) => momentQueue.getMomentItemUploadState(moment) !== MomentUploadState.done);
  if (left.length === 0) return false;

  const isStopped = await momentsAtWork.hold(left, async () => {
    const cards = await takeBack(familyId, left).catch(console.info);
    if (!cards) return false;
    const kept = new Map(cards.map((card) => [card.id, card]));
    const gone = left.filter(({ momentId }) => !kept.has(momentId));
    const goneIds = gone.map(({ momentId }) => momentId);
    void MomentControllerManager.deleteCard(familyId, goneIds);
    await forgetMoments(model, gone).catch(reportError);
    const lost = left.flatMap((moment) => {
      const card = kept.get(moment.momentId);
      return card ? followCard(moment, card) : [];
    });
    const stayed = left.filter(({ momentId }) => kept.has(momentId));
    await saveLoss(model, stayed, lost);
    for (const card of cards) await MomentControllerManager.updateCard(familyId, card);
    return true;
  });
  if (isStopped) await goOn(model, left);
  return isStopped;
}

/** Takes back what the user was still to bring. Gives the cards of the moments that have something else. */
async function takeBack(familyId: string, moments: readonly MomentItem[]) {
  const isShared = ({ medias }: MomentItem) =>
    medias.some((media) => media.isNotEmpty && !phoneUser.brings(media));
  const own = moments.filter((moment) => !isShared(moment));
  const ids = own.map(({ momentId }) => momentId);
  const medias = own.flatMap(({ medias }) => medias.filter((media) => phoneUser.brings(media)));
  const cards = await MomentFetcher.deleteFeedMomentList(familyId, ids, medias);
  if (!cards) return undefined;
  // The server takes back all that a phone was to bring, also for its other users.
  for (const moment of moments.filter(isShared)) {
    const gone = moment.medias.filter((media) => phoneUser.brings(media));
    cards.push(await MomentFetcher.finishMomentCreate(moment, { entry: 'uploadDone', gone }));
  }
  return cards.filter(({ status }) => status !== MomentStatus.deleted);
}
