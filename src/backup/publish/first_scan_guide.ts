import type { FamilyItem } from '../../family/family_item';
import { FamilyMoHelper } from '../../family/family_mo_helper';
import { FamilyModel } from '../../family/family_model';
import { scanState } from '../../scan/engine/scan_state';
import { ScanOpenHelper } from '../../scan/scan_open_helper';
import { SharedPrefsUtils } from '../../shell/utils/shared_prefs_utils';

/** By the ids of the families, until the app ends. */
const dismissed = new Set<string>();

const getKey = (familyId: string) => `${familyId}-HasShownScanEntryTips`;

function dismiss(familyId: string) {
  dismissed.add(familyId);
  return SharedPrefsUtils.setBool(getKey(familyId), true);
}

/**
 * Offers a scan to parents and grandparents who have joined a family without any moment, and again if
 * it has found an empty phone that has photos now.
 */
export const FirstScanGuide = {
  async shouldShowTips(family: FamilyItem) {
    const { familyId = '' } = family;
    if (scanState.isScanRunning || !ScanOpenHelper.supportScan(family)) return false;
    if (await FamilyModel.isMyCreatedFamily(familyId)) return false;
    if (await ScanOpenHelper.canRepeatFirstScan(family)) return true;
    if (dismissed.has(familyId) || (await SharedPrefsUtils.getBool(getKey(familyId)))) return false;
    if ((await FamilyMoHelper.getRecentlyPublishNewMoTime(familyId)) === 0) return true;
    await dismiss(familyId);
    return false;
  },

  /** Photos have to be allowed. */
  async startScan(family: FamilyItem) {
    await dismiss(family.familyId ?? '');
    await ScanOpenHelper.startScan(family);
  },
};
