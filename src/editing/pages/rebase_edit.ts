import type { FeedItem } from '../../moments/feed_item';
import type { MomentItem } from '../../moments/media/moment_item';
import { FeedItemWrapper } from '../../moments/published/feed_item_wrapper';
import type { FeedMediaWrapper } from '../../moments/published/feed_media_wrapper';

/** Does over what the user has changed about a moment, now that somebody else has changed it too. */
export function rebaseEdit(edit: FeedItemWrapper, moment: FeedItem, copy?: MomentItem) {
  const { familyId, feedItem: before, content, publishTime } = edit;
  const rebased = new FeedItemWrapper(familyId, moment, copy);
  rebased.revision = moment.revision;
  rebased.publishTime = publishTime;
  rebased.content = content;
  const isTextTheirs = (moment.content ?? '') !== (before.content ?? '');
  if (content !== undefined && isTextTheirs && content !== moment.content) {
    rebased.content = [moment.content, content].filter(Boolean).join('\n');
  }
  if (edit.hasModifyMedias) rebaseMedias(edit, rebased);
  return rebased;
}

/** The user's medias and their order, without what others have taken out, and then what they have added. */
function rebaseMedias(edit: FeedItemWrapper, rebased: FeedItemWrapper) {
  const theirs = new Map(rebased.mediaWrappers.map((media) => [getKey(media), media]));
  const mine = edit.mediaWrappers.flatMap((media) => {
    const known = theirs.get(getKey(media));
    return known ?? (media.newAdded ? media : []);
  });
  const seen = new Set([...edit.mediaWrappers, ...edit.deletedMediaWrappers].map(getKey));
  const added = rebased.mediaWrappers.filter((media) => !seen.has(getKey(media)));
  const medias = [...mine, ...added];
  // Between the two of them they may have taken out all.
  if (medias.length === 0) return;
  rebased.deletedMediaWrappers.push(
    ...rebased.mediaWrappers.filter((media) => !medias.includes(media)),
  );
  rebased.mediaWrappers = medias;
}

/** Tells a media apart whether or not the server has it yet. */
function getKey({ feedImage, mediaItem }: FeedMediaWrapper) {
  return feedImage ? feedImage.clientId || feedImage.fid : (mediaItem?.clientId ?? mediaItem);
}
