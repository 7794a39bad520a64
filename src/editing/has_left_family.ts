import { FamilyService } from '../family/family_service';
import { getFamily } from '../family/get_families';

/** Whether the user no longer belongs to the family, so that trying again is no use. */
export async function hasLeftFamily(familyId: string) {
  const families = await FamilyService.getFamilies().catch(reportError);
  return Boolean(families && !getFamily(families, familyId));
}
