import type { FeedImage } from '../feed_item';
import type { MomentItem } from '../media/moment_item';

/**
 * The phone's own photo or video behind one of a published moment. Places and indexes don't tell:
 * others add, remove and reorder meanwhile.
 */
export function findLocalMedia(moment: MomentItem | undefined, { clientId }: FeedImage) {
  if (!clientId) return undefined;
  return moment?.medias.find((media) => media.isNotEmpty && media.clientId === clientId);
}
