import type { FamilyItem } from '../../family/family_item';
import { ScanIncreaseManager } from '../../scan/increase/scan_increase_manager';
import { newMomentEditor } from './new_moment_editor';

/** By the ids of the families, until the app ends. */
const dismissed = new Set<string>();

/** Offers to publish what the daily scan has found. */
export const ScanIncreaseGuide = {
  /** The newest find, if there is something to offer. */
  async getLastMediaItem({ familyId = '' }: FamilyItem) {
    if (!newMomentEditor.open || dismissed.has(familyId)) return;
    return (await ScanIncreaseManager.getValidMedias(familyId))[0];
  },

  async openMomentEditPage(familyItem: FamilyItem) {
    const { familyId = '' } = familyItem;
    dismissed.add(familyId);
    const selectMedias = await ScanIncreaseManager.getValidMedias(familyId);
    if (selectMedias.length === 0) return;
    ScanIncreaseManager.clearMedias(familyId);
    newMomentEditor.open?.({ familyItem, selectMedias, fromScanIncrease: true });
  },
};
