import { Duplicate, type InvitationResult } from '../family/invitation_result';
import { Toast } from '../ui/toast/toast';

/** Tells the user why relatives are not invited. Without a result nobody knows. */
export function tellRefusal(result: InvitationResult | undefined) {
  if (!result) Toast.show('邀请失败');
  else if (result.errorDumpType === Duplicate.nickname)
    Toast.show(`邀请失败，昵称 ${result.nickname} 重复`);
  else if (result.errorDumpType === Duplicate.phoneNumber)
    Toast.show(`邀请失败，手机号 ${result.phoneNo} 重复`);
}
