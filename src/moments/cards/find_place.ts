import { compareRanks } from '../../feed/compare_ranks';
import type { FeedItem } from '../feed_item';

/**
 * Where a moment of this rank lies beside the cards that the phone has, the highest of which comes
 * first. Without cards there is no place.
 */
export function findPlace(cards: readonly FeedItem[], rank: string | undefined) {
  const last = cards.at(-1);
  if (!last) return undefined;
  if (compareRanks(rank, cards[0]?.rank) < 0) return 'above';
  return compareRanks(rank, last.rank) > 0 ? 'below' : 'within';
}
