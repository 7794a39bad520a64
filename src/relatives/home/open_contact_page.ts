import type { FamilyItem } from '../../family/family_item';
import type { RoleType } from '../../family/role_type';
import type { AppPages } from '../../shell/router/app_pages';
import { appRouter } from '../../shell/router/router';
import { PermissionHelper } from '../../ui/permission_helper/permission_helper';
import { VogInviteRelativesStat } from '../relatives_stat';

interface Invited {
  readonly role: RoleType;
  /** The invitation that moves to the number chosen next. */
  readonly inviteId: string | undefined;
}

/** Lets the user invite somebody from the address book for one role, or else several people. */
export function openContactPage(family: FamilyItem, invited?: Invited) {
  const familyItem = JSON.stringify(family);
  const params: AppPages['/flarn/contactPage'] = invited
    ? {
        roleGroup: invited.role.roleGroup,
        roleType: invited.role.roleType,
        nickname: invited.role.nickname,
        inviteId: invited.inviteId ?? '',
        familyItem,
        multiSelectMode: 'false',
      }
    : { multiSelectMode: 'true', familyItem };
  PermissionHelper.requestContactPermissionWithDialog((isGranted) => {
    VogInviteRelativesStat.statContactGrand(isGranted);
    if (isGranted) appRouter.pushWithParams('/flarn/contactPage', params);
  });
}
