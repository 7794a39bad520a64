import { useRef } from 'react';
import { FamilyInviteItem } from '../../family/family_invite_response';
import { useSingleRun } from '../../toolkit/use_single_run';
import type { AddKinShipController } from './add_kinship_dialog';

/**
 * For the pages that ask an invited user what the kids call them. `confirm` hands the invitation on
 * with the user's choice, and waits for that before it does so again.
 */
export function useRoleChoice(
  inviteItem: FamilyInviteItem,
  onConfirm: (inviteItem: FamilyInviteItem) => unknown,
) {
  const controller = useRef<AddKinShipController>(null);
  const [handOn, isBusy] = useSingleRun(onConfirm);

  const confirm = async () => {
    if (!controller.current?.validate()) return;
    const role = controller.current.getCurrentRoleInfo();
    await handOn(FamilyInviteItem.of({ ...inviteItem, ...role }));
  };

  return { controller, isBusy, confirm };
}
