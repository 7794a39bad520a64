import { FeedsStoreInstance } from '../../album_state/feeds_store_instance';
import { getFamily } from '../../family/get_families';
import { useChanges } from '../../toolkit/use_changes';

/** A family as the album knows it now. */
export function findFamily(familyId: string) {
  return getFamily(FeedsStoreInstance.getStore().state.familyData, familyId);
}

/** The same for a view, which renders again when the family has changed. */
export function useFamily(familyId: string) {
  return useChanges(FeedsStoreInstance.getStore(), () => findFamily(familyId));
}
