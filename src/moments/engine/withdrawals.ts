import { MomentControllerManager } from '../cards/moment_controller_manager';
import { type FeedItem, MomentStatus } from '../feed_item';
import type { MomentModel } from '../stores/moment_model';
import { MomentFetcher } from './moment_fetcher';

/** Families with a withdrawal under way. */
const busyFamilies = new Set<string>();

/**
 * Takes back what the server may have made of moments whose hand-over has failed. Without an answer the
 * next call does so.
 */
export async function withdrawMoments(model: MomentModel) {
  const { familyId } = model;
  const ids = model.getWithdrawnMomentIds();
  if (ids.length === 0 || busyFamilies.has(familyId)) return;
  busyFamilies.add(familyId);
  try {
    const cards = await MomentFetcher.deleteFeedMomentList(familyId, ids);
    if (cards) {
      // The timeline may have loaded them meanwhile.
      const isDeleted = ({ status }: FeedItem) => status === MomentStatus.deleted;
      const deletedIds = cards.filter(isDeleted).map(({ id = '' }) => id);
      await MomentControllerManager.deleteCard(familyId, deletedIds);
      for (const card of cards) {
        if (!isDeleted(card)) await MomentControllerManager.updateCard(familyId, card);
      }
      await model.closeMomentList(ids);
    }
  } catch (error) {
    reportError(error);
  }
  busyFamilies.delete(familyId);
}
