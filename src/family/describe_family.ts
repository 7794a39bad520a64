import type { FamilyItem } from './family_item';

/** What the statistics tell of a family, and of the user's place in it. */
export function describeFamily(family: FamilyItem | undefined) {
  return { familyid: family?.familyId, kinship: family?.statRoleType };
}
