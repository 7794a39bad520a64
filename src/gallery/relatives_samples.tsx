/*
 * Opens the dialog that confirms invitations, with one or up to ten made-up relatives. The rows
 * are built once from the roles that can be invited, and the dialog's result is shown as a toast.
 */
import type { InvitationResult } from '../family/invitation_result';
import { RelationshipEditInfo } from '../family/relationship_edit_info';
import { RoleType } from '../family/role_type';
import { InviteConfirmDialog } from '../relatives/home/invite_confirm_dialog';
import { showZQDialog } from '../ui/dialog/show_zq_dialog';
import { Toast } from '../ui/toast/toast';
import { Actions, Samples } from './sample';

/**
 * Two digits at the end keep the numbers different and equally long: index 3 ends in 03, index 12
 * in 12.
 */
const rows = RoleType.getKinShipMembersForInvite().map(
  (role, index) => new RelationshipEditInfo(role, `138000001${String(index).padStart(2, '0')}`),
);

export function RelativesSamples() {
  return (
    <Samples title="邀请亲友">
      <Actions actions={{ 核对一位: () => confirm(1), 核对十位: () => confirm(10) }} />
    </Samples>
  );
}

/**
 * slice takes from the start and gives fewer rows if there are fewer roles than asked for.
 */
function confirm(count: number) {
  showZQDialog({
    child: (
      <InviteConfirmDialog
        familyId=""
        rows={rows.slice(0, count)}
        onInviteResult={({ success }: InvitationResult) =>
          Toast.show(success ? '已邀请' : '被拒绝')
        }
      />
    ),
  });
}
