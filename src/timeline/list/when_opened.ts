import { FeedsStoreInstance } from '../../album_state/feeds_store_instance';
import type { FamilyItem } from '../../family/family_item';
import { openedFamilies } from '../../moments/opened_families';
import { findFamily } from './use_family';

/**
 * Completes once the phone's own moments of the family can be asked for. It never does if the family
 * goes before that, as at a logout.
 */
export function whenOpened({ familyId = '' }: FamilyItem) {
  return new Promise<void>((resolve) => {
    const check = () => {
      const isOpened = openedFamilies.has(familyId);
      if (isOpened) resolve();
      if (isOpened || !findFamily(familyId)) for (const stop of stops) stop();
    };
    const stops = [openedFamilies.subscribe(check), FeedsStoreInstance.getStore().subscribe(check)];
    check();
  });
}
