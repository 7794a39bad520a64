import { deleteFeedItem } from '../../moments/engine/delete_feed_item';
import { openMomentModel } from '../../moments/engine/moment_stores';
import type { FeedItem } from '../../moments/feed_item';
import { ConfirmDialog } from '../../ui/dialog/confirm_dialog';
import { showZQDialog } from '../../ui/dialog/show_zq_dialog';
import { Toast } from '../../ui/toast/toast';

/** Deletes a published moment for the whole family, if the user says so once more. */
export function deleteMoment(moment: FeedItem) {
  const confirm = () => void deleteNow(moment);
  showZQDialog({ child: <ConfirmDialog desc="确定删除此记录？" onClickConfirm={confirm} /> });
}

/** Gives whether the moment has gone, which the user hears, too. */
export async function deleteNow({ familyId = '', id = '' }: FeedItem) {
  // Its backup has to be found, too. What can't be opened keeps nobody from deleting.
  await openMomentModel(familyId).catch(reportError);
  const isDeleted = await deleteFeedItem(familyId, id);
  Toast.show(isDeleted ? '记录删除成功' : '记录删除失败');
  return isDeleted;
}
