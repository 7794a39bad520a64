import type { FamilyItem } from '../family/family_item';
import { FamilyModel } from '../family/family_model';
import { MomentControllerManager } from '../moments/cards/moment_controller_manager';
import { encodeJson } from '../platform/encode_json';
import { zqAccountPlugin } from '../shell/plugins/zq_account_plugin';
import { appRouter } from '../shell/router/router';
import { ConfirmDialog } from '../ui/dialog/confirm_dialog';
import { showZQDialog } from '../ui/dialog/show_zq_dialog';
import { PermissionHelper } from '../ui/permission_helper/permission_helper';
import { listMedias, planScan } from './engine/plan_scan';
import { ScanDetectManager } from './engine/scan_detect_manager';
import { ScanFlowModel } from './engine/scan_flow_model';
import { scanState } from './engine/scan_state';
import { scanTimes } from './engine/scan_times';
import { supportScan } from './support_scan';

interface Entry {
  /** What the user was about to do, in the words of the statistics. */
  entry?: string;
}

/** For all pages that offer a scan of the phone's gallery, or what it has found. */
export const ScanOpenHelper = {
  supportScan,

  async feedsIsEmpty(familyId: string) {
    return (await MomentControllerManager.getCacheItems(familyId)).length === 0;
  },

  /** Whether the user, who has made the family, may have older photos of its children. */
  async canScanMore(family: FamilyItem) {
    const { familyId = '', createdBy } = family;
    const { uid } = await zqAccountPlugin.currentAccountInfo();
    const isEmpty = await ScanOpenHelper.feedsIsEmpty(familyId);
    if (createdBy !== uid) return false;
    if (scanTimes.hasSeenNothing(familyId)) return ScanOpenHelper.canRepeatFirstScan(family);
    return scanTimes.getLastScanStartTime(familyId) === 0
      ? isEmpty
      : scanTimes.isUnfinished(family);
  },

  /** Whether photos have come to the phone since the family's first scan, which has seen none. */
  async canRepeatFirstScan(family: FamilyItem) {
    const { familyId = '' } = family;
    if (!scanTimes.hasSeenNothing(familyId)) return false;
    if (!(await PermissionHelper.hasImagePermission())) return false;
    const plan = planScan(family, await FamilyModel.isMyCreatedFamily(familyId));
    return (await listMedias(plan).count()) > 0;
  },

  /** Whether finds wait for the user. While a scan runs, they don't yet. */
  async hasPendingScanResult(family: FamilyItem) {
    if (!supportScan(family)) return false;
    const isWaiting = await ScanFlowModel.hasPersistMomentItems(family.familyId ?? '');
    return isWaiting && !scanState.isScanRunning;
  },

  /** Opens the finds that wait for the user, or else the page with the backup. */
  async openScanPage(
    family: FamilyItem | undefined,
    { entry = '', openUploadPageIfNeed = true }: Entry & { openUploadPageIfNeed?: boolean } = {},
  ) {
    if (!family?.familyId) return;
    const params = { familyItem: encodeJson(family), entry };
    if (await ScanOpenHelper.hasPendingScanResult(family)) {
      const scanCount = String(await ScanFlowModel.getMomentMediasCount(family.familyId));
      appRouter.pushWithParams('/flarn/scanConfirmPage', { ...params, scanCount });
    } else if (openUploadPageIfNeed) appRouter.pushWithParams('/flarn/uploadQueuePage', params);
  },

  /** Scans for a family, or opens what an earlier scan has found and the user hasn't seen yet. */
  async startScan(family: FamilyItem, { openUploadPage = true } = {}) {
    if (await ScanOpenHelper.hasPendingScanResult(family)) {
      await ScanOpenHelper.openScanPage(family);
      return;
    }
    // The page follows a scan that runs when it opens.
    if (supportScan(family)) await ScanDetectManager.startScanDetect(family);
    if (!openUploadPage) return;
    appRouter.pushWithParams('/flarn/uploadQueuePage', { familyItem: encodeJson(family) });
  },

  /** Does something for a family, unless its finds have to be confirmed before. */
  async interceptScanResultPage(
    family: FamilyItem,
    callback?: () => void,
    { entry = '' }: Entry = {},
  ) {
    if (!(await ScanOpenHelper.hasPendingScanResult(family))) {
      callback?.();
      return;
    }
    const open = () =>
      void ScanOpenHelper.openScanPage(family, { entry, openUploadPageIfNeed: false });
    showZQDialog({
      child: (
        <ConfirmDialog
          desc="之前的智能扫描结果还没确认哦，确认后才会开始备份"
          confirmText="去看看"
          onClickConfirm={open}
        />
      ),
    });
  },
};
