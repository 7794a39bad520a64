import type { FamilyItem } from '../../family/family_item';
import type { FeedItem } from '../../moments/feed_item';
import { loadCode } from '../../toolkit/load_code';
import { Toast } from '../../ui/toast/toast';

interface MomentEditor {
  /** Opens the page on which a published moment is edited. Whoever has it sets it on the start. */
  open?: (moment: FeedItem, family: FamilyItem) => void;
}

export const momentEditor: MomentEditor = {};

/**
 * Opens the editor, unless the moment isn't complete yet, or finds wait for the user. `onOpen` is
 * called right before that.
 */
export async function editMoment(moment: FeedItem, family: FamilyItem, onOpen?: () => void) {
  const { openMomentModel } = await loadCode(() => import('../../moments/engine/moment_stores'));
  const { MomentManager } = await loadCode(() => import('../../moments/engine/moment_manager'));
  const { ScanOpenHelper } = await loadCode(() => import('../../scan/scan_open_helper'));
  await openMomentModel(moment.familyId ?? '').catch(reportError);
  if (MomentManager.isExistInUploadQueue(moment)) {
    Toast.show('正在备份，暂不支持编辑');
    return;
  }
  const open = () => {
    onOpen?.();
    momentEditor.open?.(moment, family);
  };
  await ScanOpenHelper.interceptScanResultPage(family, open, { entry: 'edit' });
}
