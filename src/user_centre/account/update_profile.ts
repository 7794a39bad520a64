import { getAnswer } from '../../login/get_answer';
import { ZQAcntResult } from '../../platform/host_api/account_channel';
import {
  ZQAcntUpdateProfileReqItem,
  ZQAcntUpdateProfileRespItem,
} from '../../shell/plugins/account_records';
import { zqAccountPlugin } from '../../shell/plugins/zq_account_plugin';
import { Toast } from '../../ui/toast/toast';
import { RefreshUserCenterAction } from '../store/user_center_actions';
import { UserStoreInstance } from '../store/user_store_instance';

/**
 * Changes the account's name or picture and tells the user what has come of it. A failure has a code,
 * for which there may be words among the reasons. Without a network it has none.
 */
export async function updateProfile(
  changes: Partial<ZQAcntUpdateProfileReqItem>,
  reasons: Readonly<Record<number, string>> = {},
) {
  const request = ZQAcntUpdateProfileReqItem.of(changes);
  const { result, statusCode } = await getAnswer(ZQAcntUpdateProfileRespItem, (callback) =>
    zqAccountPlugin.updateProfile(request, callback),
  );
  if (result === ZQAcntResult.Success) {
    Toast.show('更新成功');
    UserStoreInstance.store.dispatch(new RefreshUserCenterAction());
  } else if (statusCode === undefined) {
    Toast.show('更新失败，请检查网络情况');
  } else {
    Toast.show(`更新失败，${reasons[statusCode] ?? statusCode}`);
  }
}
