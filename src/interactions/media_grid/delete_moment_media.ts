import { deleteFeedItem } from '../../moments/engine/delete_feed_item';
import { deleteFeedItemMedia } from '../../moments/engine/edit_feed_moment';
import { MomentFetcher } from '../../moments/engine/moment_fetcher';
import type { FeedImage, FeedItem } from '../../moments/feed_item';

/**
 * Deletes one media of a moment for the whole family, and the moment if nothing else is in it. What
 * others have added or moved since the moment was loaded stays as it is. Tells what has gone, if
 * anything has.
 */
export async function deleteMomentMedia(shown: FeedItem, index: number) {
  const { familyId = '', id = '' } = shown;
  let moment = await MomentFetcher.getMoment(familyId, id);
  while (moment) {
    const deleted = await deleteFrom(moment, shown, index);
    if (deleted) return deleted;
    const { revision } = moment;
    moment = await MomentFetcher.getMoment(familyId, id);
    // It is worth another try only if somebody has changed the moment meanwhile.
    if (moment?.revision === revision) return undefined;
  }
  return undefined;
}

async function deleteFrom(moment: FeedItem, shown: FeedItem, index: number) {
  const { familyId = '', id = '', content, thumbnails } = shown;
  const image = thumbnails?.[index];
  // With its only media in sight, the user means the whole moment, and the text that it has there.
  const seenText = thumbnails?.length === 1 ? content : '';
  if (!image || !moment.thumbnails) return undefined;
  const images = moment.thumbnails.flatMap((other) => other ?? []);
  const place = images.findIndex((other) => isSame(other, image));
  const hasOthers = images.some((_, other) => other !== place);
  const hasText = moment.content && moment.content !== seenText;
  if (!hasOthers && !hasText) {
    return (await deleteFeedItem(familyId, id, moment.revision)) ? 'moment' : undefined;
  }
  // Somebody else has been faster.
  if (place < 0) return 'media';
  return (await deleteFeedItemMedia(moment, place)) ? 'media' : undefined;
}

function isSame(image: FeedImage, other: FeedImage) {
  return image.clientId ? image.clientId === other.clientId : image.fid === other.fid;
}
