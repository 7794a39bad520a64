import type { FamilyData } from '../family/family_item';
import { getFamilyIds } from '../family/get_families';

/** The tab that invites to create a family of one's own. */
export const addTabId = 'add';

/** One tab for each family, after the one for adding, which is for those who are a parent in none. */
export function getTabIds(familyData: FamilyData | undefined) {
  const ids = getFamilyIds(familyData);
  const role = familyData?.getMaxGroupType();
  const needsAddTab = role && !role.isParent && !role.isGrandParent;
  return needsAddTab ? [addTabId, ...ids] : ids;
}
