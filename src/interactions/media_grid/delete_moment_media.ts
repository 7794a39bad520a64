import { deleteFeedItem } from '../../moments/cards/delete_feed_item';
import { deleteFeedItemMedia } from '../../moments/cards/edit_feed_moment';
import { MomentFetcher } from '../../moments/engine/moment_fetcher';
import type { FeedImage, FeedItem } from '../../moments/feed_item';

/**
 * Deletes one media of a moment for the whole family, and the moment with its last one. What others have
 * added or moved since the moment was loaded stays as it is. Tells what has gone, if anything has.
 */
export async function deleteMomentMedia(shown: FeedItem, index: number) {
  const { familyId = '', id = '' } = shown;
  const image = shown.thumbnails?.[index];
  const moment = await MomentFetcher.getMoment(familyId, id);
  if (!image || !moment) return undefined;
  const images = moment.thumbnails ?? [];
  const place = images.findIndex((other) => other && isSame(other, image));
  // Somebody else has been faster.
  if (place < 0) return 'media';
  if (images.length === 1) return (await deleteFeedItem(familyId, id)) ? 'moment' : undefined;
  return (await deleteFeedItemMedia(moment, place)) ? 'media' : undefined;
}

function isSame(image: FeedImage, other: FeedImage) {
  return image.clientId ? image.clientId === other.clientId : image.fid === other.fid;
}
