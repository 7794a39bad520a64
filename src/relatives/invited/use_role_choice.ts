import { useRef, useState } from 'react';
import { FamilyInviteItem } from '../../family/family_invite_response';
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
  const [isBusy, setBusy] = useState(false);

  const confirm = async () => {
    if (isBusy || !controller.current?.validate()) return;
    const role = controller.current.getCurrentRoleInfo();
    setBusy(true);
    try {
      await onConfirm(FamilyInviteItem.of({ ...inviteItem, ...role }));
    } finally {
      setBusy(false);
    }
  };

  return { controller, isBusy, confirm };
}
