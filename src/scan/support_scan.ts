import type { FamilyItem } from '../family/family_item';

/** Whether the user may look for photos of a family's children: only parents and grandparents may. */
export const supportScan = (family: FamilyItem | undefined) =>
  family?.groupType === 'parent' || family?.groupType === 'grand_parent';
