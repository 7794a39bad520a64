import type { FeedItem } from '../moments/feed_item';
import type { MomentFeedsState } from './album_state';

/** A card plays only what its first tiles show. */
const tileCount = 8;

export const getCardId = ({ id = '' }: FeedItem) => id;

/** Chooses the next video among the cards in sight, or none. */
export function playNextMedia(state: MomentFeedsState): MomentFeedsState {
  const { activeId, isOnWifi, isScrolling, visibleItems, lastPlayedIndex } = state;
  const items = isOnWifi && !isScrolling ? visibleItems : [];
  for (const item of items) {
    // The other families' pages lie beside the screen.
    if (item.familyId !== activeId) continue;
    const id = getCardId(item);
    const index = findVideo(item, (lastPlayedIndex.get(id) ?? -1) + 1);
    if (index < 0) continue;
    return {
      ...state,
      playingItem: item,
      playingIndex: index,
      lastPlayedIndex: new Map(lastPlayedIndex).set(id, index),
      autoPlay: 'done',
    };
  }
  return stopMedia(state);
}

export function stopMedia(state: MomentFeedsState): MomentFeedsState {
  return { ...state, playingItem: undefined, playingIndex: -1 };
}

function findVideo({ thumbnails = [] }: FeedItem, start: number) {
  return thumbnails
    .slice(0, tileCount)
    .findIndex((image, index) => index >= start && image?.isVideo);
}
