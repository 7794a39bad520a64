import type { MenuItemInfo } from '../../ui/dialog/bottom_sheet_modal';
import type { InvitationInfo } from './invitation_info';
import { openMemberProfile } from './open_member_profile';
import { showQuitFamilyDialog } from './quit_family_dialog';

/** What the user can do about the family in front. */
export function buildMenu(info: InvitationInfo): MenuItemInfo[] {
  const quit = { title: '退出亲友团', callback: () => showQuitFamilyDialog(info) };
  // The way to the kids' editor comes first here, once there is one.
  if (info.isParent) return info.isSingleParent ? [] : [quit];
  return [{ title: '修改我的亲友信息', callback: () => openMemberProfile(info, info.me) }, quit];
}
