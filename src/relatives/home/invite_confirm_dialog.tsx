/*
 * Lists the rows about to be invited and sends them once the user confirms. The send has three
 * outcomes: no result keeps the dialog open for another try, a refusal is told to the user and
 * closes it, and a success just closes it. In the last two cases the result goes on to the caller,
 * who updates the rows.
 */
import { sendInvitation } from '../../family/invitation/send_invitation';
import type { InvitationResult } from '../../family/invitation_result';
import type { RelationshipEditInfo } from '../../family/relationship_edit_info';
import { useRoute } from '../../toolkit/navigator/use_route';
import { useSingleRun } from '../../toolkit/use_single_run';
import { DialogPanel } from '../../ui/dialog/dialog_panel';
import { PillButton } from '../../ui/dialog/pill_button';
import { VogLoadingButton } from '../../ui/page_states/vog_loading';
import { CloseButton } from '../../ui/widgets/close_button';
import { tellRefusal } from '../tell_refusal';
import styles from './invite_confirm_dialog.module.css';

interface InviteConfirmDialogProps {
  familyId: string;
  rows: readonly RelationshipEditInfo[];
  /** Hears what the server says, once the dialog has closed. */
  onInviteResult: (result: InvitationResult) => void;
}

/** Shows whom the user is about to invite, and invites them. */
export function InviteConfirmDialog({ familyId, rows, onInviteResult }: InviteConfirmDialogProps) {
  const route = useRoute();
  // The second value puts the loading sign in place of the button's words while the invitation is
  // on its way.
  const [confirm, isSending] = useSingleRun(async () => {
    const result = await sendInvitation(familyId, rows);
    // Optional chaining lets one test cover both a missing result and a refusal.
    if (!result?.success) tellRefusal(result);
    if (!result) return;
    // Closing comes before the callback, because that may push another page, as sendInviteRows
    // does after a success.
    route.close();
    onInviteResult(result);
  });

  return (
    <DialogPanel label="请核对信息" className={styles.dialog}>
      <h2 className={styles.title}>请核对信息</h2>
      <ul className={styles.rows}>
        {rows.map(({ roleType, phone }, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the rows stay as they are
          <li key={index} className={styles.row}>
            <span className={styles.name}>{roleType?.nickname}</span>
            {phone}
          </li>
        ))}
      </ul>
      <PillButton isPrimary className={styles.confirm} onClick={confirm}>
        {isSending ? <VogLoadingButton /> : '确认邀请'}
      </PillButton>
      <CloseButton color="var(--emphasis30)" padding={12} onTap={() => route.close()} />
    </DialogPanel>
  );
}
