import type { FamilyItem } from '../../family/family_item';
import type { FeedImage, FeedItem } from '../../moments/feed_item';

interface HistoryTaps {
  /** Hears which photo or video is tapped. Whoever counts them sets it on the start. */
  report?: (
    moment: FeedItem,
    family: FamilyItem | undefined,
    media: FeedImage,
    isMore: boolean,
  ) => void;
}

export const historyTaps: HistoryTaps = {};
