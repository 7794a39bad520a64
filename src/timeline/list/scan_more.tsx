import type { FamilyItem } from '../../family/family_item';
import { scanState } from '../../scan/engine/scan_state';
import { LoggedOutError } from '../../shell/plugins/zq_account_plugin';
import { loadCode } from '../../toolkit/load_code';
import { ConfirmDialog } from '../../ui/dialog/confirm_dialog';
import { showZQDialog } from '../../ui/dialog/show_zq_dialog';
import { PermissionHelper } from '../../ui/permission_helper/permission_helper';
import { MomentFooterStats } from './moment_footer_stats';
import { whenOpened } from './when_opened';

const loadScan = async () =>
  (await loadCode(() => import('../../scan/scan_open_helper'))).ScanOpenHelper;

/** Whether there may be more photos to find. If that can't be told, nobody is offered a scan. */
export async function canScanMore(family: FamilyItem) {
  try {
    const scan = await loadScan();
    return await scan.canScanMore(family);
  } catch (error) {
    if (!(error instanceof LoggedOutError)) reportError(error);
    return false;
  }
}

/**
 * Scans for a family once the user agrees, or opens the pages of the scan that runs. The position
 * codes are those of the agreement.
 */
export async function scanMore(family: FamilyItem, spmc: string, spmd: string) {
  const scan = await loadScan();
  if (scanState.isScanRunning) {
    await whenOpened(family);
    await scan.openScanPage(family);
    return;
  }
  const start = async (isGranted: boolean) => {
    if (!isGranted) return;
    await whenOpened(family);
    await scan.startScan(family);
    MomentFooterStats.click(family, spmc, spmd);
  };
  showZQDialog({
    child: (
      <ConfirmDialog
        desc="即将智能备份宝贝出生后的照片，若照片数量较多，可能会耗时较久。"
        confirmText="智能备份"
        onClickConfirm={() => PermissionHelper.requestImagePermissionWithDialog(start)}
      />
    ),
  });
}
