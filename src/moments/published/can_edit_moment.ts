import type { FamilyItem } from '../../family/family_item';
import type { FeedItem } from '../feed_item';

/** Who may change and delete a published moment: the parents, and whoever has published it. */
export function canEditMoment(
  family: FamilyItem | undefined,
  { sourceInfo }: FeedItem,
  userId: string,
) {
  return Boolean(family?.isRootUser || (userId && userId === sourceInfo?.id));
}
