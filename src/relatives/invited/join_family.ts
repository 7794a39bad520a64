import { FamilyInviteModel } from '../../family/family_invite_model';
import type { FamilyInviteItem } from '../../family/family_invite_response';
import { Toast } from '../../ui/toast/toast';

const nameTaken = 51002;

/** Accepts an invitation with the call-name in it. The user is told if that fails. */
export async function joinFamily(inviteItem: FamilyInviteItem) {
  const code = await FamilyInviteModel.acceptSingleInvite(inviteItem);
  if (code === 0) return true;
  const message = code === nameTaken ? '称呼与其他家庭成员重复，请修改' : '关注失败';
  Toast.show(message, { duration: Toast.LENGTH_LONG });
  return false;
}
