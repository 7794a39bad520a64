/*
 * Lets the user choose or type a call-name for a relative or friend and hands the resulting role
 * to the caller. AddKinshipDialog holds the choice: it reports validity through onRoleChange,
 * which enables the button, and is asked through its ref for the role when the button is pressed.
 * For a friend it gets neither a role list nor the names in use.
 */
import { useRef, useState } from 'react';
import { RoleType } from '../../family/role_type';
import { DialogPanel } from '../../ui/dialog/dialog_panel';
import {
  type AddKinShipController,
  AddKinshipDialog,
  type RoleInfo,
} from '../invited/add_kinship_dialog';
import { SubmitButton } from './submit_button';

interface InviteByNameDialogProps {
  /** The group of whom the user invites. */
  group: 'other_kinship' | 'friend';
  /** The call-names that others in the family have. */
  existNicks: readonly string[];
  hasWeChat: boolean;
  onSend: (role: RoleInfo) => unknown;
}

/** Asks what the kids call somebody, before the invitation goes out. */
export function InviteByNameDialog({
  group,
  existNicks,
  hasWeChat,
  onSend,
}: InviteByNameDialogProps) {
  const chooser = useRef<AddKinShipController>(null);
  const [isValid, setValid] = useState(false);
  const isFriend = group === 'friend';
  const title = isFriend ? '邀请闺蜜' : '邀请亲友';

  const send = () => {
    // Validates once more on the tap; a missing controller or a failed check gives a falsy role,
    // and onSend isn't called.
    const role = chooser.current?.validate() && chooser.current.getCurrentRoleInfo();
    // What onSend returns goes back to SubmitButton, so a promise from the caller reaches it.
    return role && onSend(role);
  };
  return (
    <DialogPanel label={title}>
      <AddKinshipDialog
        ref={chooser}
        title={title}
        roleList={isFriend ? undefined : RoleType.getKinShipMembersForInvite()}
        existNicks={isFriend ? undefined : existNicks}
        otherRoleType={group}
        enableCustomRoleType
        hasCloseBtn
        onRoleChange={(_role, isValid) => setValid(isValid)}
      >
        <SubmitButton
          label={hasWeChat ? '微信发送邀请' : '复制邀请链接'}
          isDisabled={!isValid}
          clickHandler={send}
        />
      </AddKinshipDialog>
    </DialogPanel>
  );
}
