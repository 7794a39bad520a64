import { FeedsStoreInstance } from '../../album/store/feeds_store_instance';
import type { FamilyItem } from '../../family/family_item';
import { findFamily } from './use_family';

/**
 * Completes once the phone's own moments of the family can be asked for. It never does if the family
 * goes before that, as at a logout.
 */
export function whenOpened({ familyId = '' }: FamilyItem) {
  const store = FeedsStoreInstance.getStore();
  return new Promise<void>((resolve) => {
    const check = () => {
      const isOpened = store.state.openedFamilies.has(familyId);
      if (isOpened) resolve();
      if (isOpened || !findFamily(familyId)) stop();
    };
    const stop = store.subscribe(check);
    check();
  });
}
