/*
 * Turns a family's kids into the URLs, size and spacing that KidsAvatarList draws. A null kid
 * keeps its place with an empty URL.
 */
import type { KidItem } from '../../family/family_item';
import { KidsAvatarList } from '../../ui/images/kids_avatar_list';

interface FamilyAvatarsProps {
  kids: readonly (KidItem | null)[] | undefined;
  borderWidth: number;
  /**
   * The two pairs switch at different counts. With sizes [108, 80] and offsets [64, 48], one kid
   * gets 108, two get 80 and 64, three get 80 and 48.
   */
  avatarSizes: readonly [one: number, several: number];
  itemOffsets: readonly [two: number, more: number];
}

/** The kids of a family that invites, smaller where there are several. */
export function FamilyAvatars({
  kids = [],
  borderWidth,
  avatarSizes,
  itemOffsets,
}: FamilyAvatarsProps) {
  return (
    <KidsAvatarList
      avatarUrls={kids.map((kid) => kid?.avatarUrl ?? '')}
      avatarSize={avatarSizes[kids.length > 1 ? 1 : 0]}
      itemOffset={itemOffsets[kids.length > 2 ? 1 : 0]}
      borderWidth={borderWidth}
    />
  );
}
