import type { FamilyItem } from '../../family/family_item';
import { ScanIncreaseManager } from '../../scan/increase/scan_increase_manager';
import type { Route } from '../../toolkit/navigator/route';
import { newMomentEditor } from './new_moment_editor';

/** The page on which the user has seen finds last. */
let editor: Pick<Route, 'isOpen'> | undefined;

/** Offers to publish what the daily scan has found, until the user has done so or has left it out. */
export const ScanIncreaseGuide = {
  /** The newest find, if there is something to offer. */
  async getLastMediaItem({ familyId = '' }: FamilyItem) {
    if (!newMomentEditor.open || editor?.isOpen) return;
    const medias = await ScanIncreaseManager.getValidMedias(familyId);
    return medias.toSorted((a, b) => (b.dateAdded ?? 0) - (a.dateAdded ?? 0))[0];
  },

  async openMomentEditPage(familyItem: FamilyItem) {
    const selectMedias = await ScanIncreaseManager.getValidMedias(familyItem.familyId ?? '');
    if (selectMedias.length === 0) return;
    editor = newMomentEditor.open?.({ familyItem, selectMedias, fromScanIncrease: true });
  },
};
