/*
 * Asks in a dialog whether to decline an invitation and passes the answer to a callback. Both
 * buttons go through answer, which closes the dialog and then reports true or false. Closing it in
 * any other way reports nothing, so a caller mustn't wait for an answer.
 */
import { useRoute } from '../../toolkit/navigator/use_route';
import { DialogPanel } from '../../ui/dialog/dialog_panel';
import { PillButton } from '../../ui/dialog/pill_button';
import { showZQDialog } from '../../ui/dialog/show_zq_dialog';
import styles from './reject_invite_confirm.module.css';

interface RejectInviteConfirmProps {
  kidsName: string;
  onConfirmResult: (isConfirmed: boolean) => void;
}

function RejectInviteConfirmDialog({ kidsName, onConfirmResult }: RejectInviteConfirmProps) {
  const route = useRoute();
  const answer = (isConfirmed: boolean) => {
    // A second tap while the dialog is going away finds the route closed and is dropped, so the
    // callback runs at most once. Closing comes first because the callback may itself move between
    // pages.
    if (!route.isOpen) return;
    route.close();
    onConfirmResult(isConfirmed);
  };

  return (
    <DialogPanel label="拒绝邀请" className={styles.dialog}>
      <p>
        你将不会加入 <span className={styles.names}>{kidsName}</span> 的亲友团？
      </p>
      <div className={styles.buttons}>
        <PillButton onClick={() => answer(false)}>取消</PillButton>
        <PillButton isPrimary onClick={() => answer(true)}>
          确定
        </PillButton>
      </div>
    </DialogPanel>
  );
}

export const RejectInviteConfirm = {
  /** Asks whether the user declines an invitation. A tap beside the dialog is no answer. */
  showRejectInviteConfirmDialog(kidsName: string, onConfirmResult: (isConfirmed: boolean) => void) {
    showZQDialog({ child: <RejectInviteConfirmDialog {...{ kidsName, onConfirmResult }} /> });
  },
};
