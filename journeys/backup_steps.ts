/// <reference types="vite/client" />
import { FamilyModel } from '../src/family/family_model';
import { MomentControllerManager } from '../src/moments/cards/moment_controller_manager';
import { MomentFetcher } from '../src/moments/engine/moment_fetcher';
import { MomentManager } from '../src/moments/engine/moment_manager';
import { momentQueue, openMomentModel } from '../src/moments/engine/moment_stores';
import { MediaItem } from '../src/moments/media/media_item';
import { MomentItem } from '../src/moments/media/moment_item';
import { FeedItemWrapper } from '../src/moments/published/feed_item_wrapper';
import { fetchMoments } from './fetch_moments';

// What the pages of the backup do with its services, on the app's own page.

/** Those that were published since the app has started. */
const moments = new Map<string, MomentItem>();

/**
 * Publishes a moment with these medias. It is the same again if the first of them is. Gives whether the
 * backup has it.
 */
export function publish(familyId: string, medias: readonly object[], firstAuthScan = false) {
  const name = JSON.stringify([familyId, medias[0]]);
  const moment = moments.get(name) ?? MomentItem.buildMoment(Date.now());
  moment.medias = medias.map((media) => MediaItem.fromJson(media));
  moments.set(name, moment);
  return MomentManager.addMomentList(familyId, [moment], {
    manualAdd: !firstAuthScan,
    firstAuthScan,
  });
}

/** Whether the backup has the photo or video. */
export async function hasMedia(familyId: string, path: string) {
  const model = await openMomentModel(familyId);
  return model.getMomentItems().some(({ medias }) => medias.some((media) => media.path === path));
}

/** The families that the app shows. */
export const getFamilyIds = () =>
  FamilyModel.lastFamilies?.data?.flatMap((family) => family?.familyId ?? []) ?? [];

/** How a family's backup is, and with how many moments the phone isn't done yet. */
export async function getState(familyId: string) {
  const model = await openMomentModel(familyId);
  const left = [...model.getOpenMomentItems(), ...model.getWithdrawnMomentIds()];
  return [momentQueue.currentActiveState(familyId), left.length];
}

export const retryAll = (familyId: string) => MomentManager.retryCurrentMomentQueue(familyId);

export function retryFirst(familyId: string) {
  const [first] = momentQueue.currentMomentItemList(familyId);
  if (first) MomentManager.retryMomentItem(familyId, first.momentId);
}

export const stopAll = (familyId: string) => MomentManager.discardCurrentMomentQueue(familyId);

export const allowMobile = (familyId: string) => MomentManager.forceMobileUpload(familyId);

/** The cards that the phone has of a family's timeline, the newest first. */
export async function getCards(familyId: string) {
  const cards = await MomentControllerManager.getCacheItems(familyId);
  return cards.map(({ id = '', status, thumbnails = [] }) => ({
    id,
    status,
    count: thumbnails.length,
  }));
}

/** Takes the first photo out of a moment and adds others. Gives whether the server has done it. */
export async function changeMedias(familyId: string, momentId: string, added: readonly object[]) {
  const card = await MomentFetcher.getMoment(familyId, momentId);
  if (!card) return false;
  const copy = MomentManager.findMomentItem(familyId, momentId);
  const wrapper = new FeedItemWrapper(familyId, card, copy);
  wrapper.removeByDragDelete(0);
  wrapper.addOrReplaceLocalMedia(added.map((media) => MediaItem.fromJson(media)));
  return Boolean(await MomentManager.editFeedMoment(wrapper));
}

/** The moments that the family sees: whether each is complete, and its files. */
export async function getTimeline(familyId: string) {
  const moments = await fetchMoments(familyId);
  return moments.map(({ status, thumbnails }) => [status, thumbnails.length]);
}
