import type { MediaInfo } from '../../feed/base_item';
import type { Interactives, LikeType } from './comment_notifier';

export function findLikers(interactives: Interactives = []) {
  const likes = interactives.find((entry) => entry?.type === 'like');
  return (likes?.users ?? []).filter((user) => user !== null);
}

/** Who likes a moment once the user has tapped, before the server knows of it. */
export function applyTap(likers: readonly MediaInfo[], user: MediaInfo, type: LikeType) {
  const others = likers.filter(({ id }) => id !== user.id);
  if (type === 'DISLIKE') return others;
  return others.length < likers.length ? [...likers] : [...others, user];
}
