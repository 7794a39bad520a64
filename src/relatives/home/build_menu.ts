/*
 * Picks the menu entries by the user's role: parents edit the kids, others edit their own entry.
 * The callbacks hold on to the given info, so a menu built earlier still acts on the earlier
 * family.
 */
import type { FamilyItem } from '../../family/family_item';
import { appRouter } from '../../shell/router/router';
import type { MenuItemInfo } from '../../ui/dialog/bottom_sheet_modal';
import type { InvitationInfo } from './invitation_info';
import { openMemberProfile } from './open_member_profile';
import { showQuitFamilyDialog } from './quit_family_dialog';

/** What the user can do about the family in front. */
export function buildMenu(info: InvitationInfo): MenuItemInfo[] {
  const quit = { title: '退出亲友团', callback: () => showQuitFamilyDialog(info) };
  if (info.isParent) {
    const editKids = { title: '修改宝贝资料', callback: () => openKidsEditor(info.family) };
    return info.isSingleParent ? [editKids] : [editKids, quit];
  }
  // A user who isn't found among the members also ends here, with info.me undefined.
  return [{ title: '修改我的亲友信息', callback: () => openMemberProfile(info, info.me) }, quit];
}

function openKidsEditor({ familyId = '' }: FamilyItem) {
  appRouter.pushWithParams('/flarn/mybaby_manager_page', { family_id: familyId });
}
