import type { FamilyData } from '../../family/family_item';

/** The tab that invites to create a family of one's own. */
export const addTabId = 'add';

export function getFamilies(familyData: FamilyData | undefined) {
  return (familyData?.data ?? []).flatMap((family) => family ?? []);
}

export function getFamily(familyData: FamilyData | undefined, familyId: string) {
  return getFamilies(familyData).find((family) => family.familyId === familyId);
}

export function getFamilyIds(familyData: FamilyData | undefined) {
  return getFamilies(familyData).flatMap(({ familyId }) => familyId ?? []);
}

/** One tab for each family, after the one for adding, which is for those who are a parent in none. */
export function getTabIds(familyData: FamilyData | undefined) {
  const ids = getFamilyIds(familyData);
  const role = familyData?.getMaxGroupType();
  const needsAddTab = role && !role.isParent && !role.isGrandParent;
  return needsAddTab ? [addTabId, ...ids] : ids;
}
