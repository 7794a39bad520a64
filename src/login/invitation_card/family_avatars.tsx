import type { KidItem } from '../../family/family_item';
import { KidsAvatarList } from './kids_avatar_list';

type Measures = readonly [avatarSize: number, itemOffset: number];

interface FamilyAvatarsProps {
  kids: readonly (KidItem | null)[] | undefined;
  borderWidth: number;
  /** For one kid, for two and for more. */
  measures: readonly [one: Measures, two: Measures, more: Measures];
}

/** The kids of a family that invites, smaller where there are several. */
export function FamilyAvatars({ kids = [], borderWidth, measures }: FamilyAvatarsProps) {
  const [one, two, more] = measures;
  const [avatarSize, itemOffset] = kids.length < 2 ? one : kids.length === 2 ? two : more;
  return (
    <KidsAvatarList
      avatarUrls={kids.map((kid) => kid?.avatarUrl ?? '')}
      {...{ avatarSize, itemOffset, borderWidth }}
    />
  );
}
