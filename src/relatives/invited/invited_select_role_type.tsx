import type { Ref } from 'react';
import type { FamilyInviteItem } from '../../family/family_invite_response';
import { RoleType } from '../../family/role_type';
import { type AddKinShipController, AddKinshipDialog } from './add_kinship_dialog';

interface InvitedSelectRoleTypeProps {
  ref: Ref<AddKinShipController>;
  inviteItem: FamilyInviteItem;
}

/**
 * The chooser for somebody who is invited. It begins with what the inviter proposes. A call-name
 * without a role is no proposal: it is what the inviter's address book says.
 */
export function InvitedSelectRoleType({ ref, inviteItem }: InvitedSelectRoleTypeProps) {
  const { nickname, roleType, familyInfo } = inviteItem;
  const roleList = RoleType.getGrandParentsForInvited();
  if (!nickname || roleType === 'others') {
    return <AddKinshipDialog ref={ref} roleList={roleList} enableCustomRoleType />;
  }

  const existNicks = familyInfo?.members?.flatMap((name) => name ?? []);
  const free = RoleType.filterRoleTypes(roleList, existNicks);
  const isFree = RoleType.findRoleTypesIndexByName(free, nickname) >= 0;
  return (
    <AddKinshipDialog
      ref={ref}
      roleList={isFree ? free : undefined}
      initRole={{ nickname, roleType: roleType || RoleType.getRoleType(nickname) }}
      existNicks={existNicks}
      enableCustomRoleType
    />
  );
}
