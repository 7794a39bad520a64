import type { FamilyData } from './family_item';

export function getFamilies(familyData: FamilyData | undefined) {
  return (familyData?.data ?? []).flatMap((family) => family ?? []);
}

export function getFamily(familyData: FamilyData | undefined, familyId: string) {
  return getFamilies(familyData).find((family) => family.familyId === familyId);
}

export function getFamilyIds(familyData: FamilyData | undefined) {
  return getFamilies(familyData).flatMap(({ familyId }) => familyId ?? []);
}
