/*
 * Shows the kids' avatars and names above a chooser, with one button to confirm and one to close.
 * `useRoleChoice` links chooser and button: its controller goes to the chooser as a ref, and
 * `confirm` reads the choice through it before the invitation goes to `onConfirm`. The card itself
 * sends nothing and closes nothing, so both outcomes are up to its caller.
 */
import type { FamilyInviteItem } from '../../family/family_invite_response';
import { DialogPanel } from '../../ui/dialog/dialog_panel';
import { VogLoadingButton } from '../../ui/page_states/vog_loading';
import { CloseButton } from '../../ui/widgets/close_button';
import { FamilyAvatars } from '../invitation_card/family_avatars';
import { SingleRowButton } from '../invitation_card/single_row_button';
import styles from './invited_role_type_select_card.module.css';
import { InvitedSelectRoleType } from './invited_select_role_type';
import { useRoleChoice } from './use_role_choice';

interface InvitedRoleTypeSelectCardProps {
  inviteItem: FamilyInviteItem;
  /**
   * Also called while a confirmation runs, so the caller decides whether closing counts then.
   * `InvitedDialog` ignores it.
   */
  onClose: () => void;
  /** Gets the invitation with the user's call-name. The button works until it has completed. */
  onConfirm: (inviteItem: FamilyInviteItem) => unknown;
}

/** A dialog that asks an invited user what the kids call them. */
export function InvitedRoleTypeSelectCard({
  inviteItem,
  onClose,
  onConfirm,
}: InvitedRoleTypeSelectCardProps) {
  const { controller, isBusy, confirm } = useRoleChoice(inviteItem, onConfirm);
  // Without family info both are undefined, and the heading stays empty.
  const { kids, kidsNameV2 } = inviteItem.familyInfo ?? {};
  return (
    <DialogPanel label="宝贝怎么称呼你" className={styles.card}>
      <div className={styles.avatars}>
        <FamilyAvatars kids={kids} borderWidth={2} avatarSizes={[76, 56]} itemOffsets={[38, 37]} />
      </div>
      <h2 className={styles.names}>{kidsNameV2}</h2>
      <p className={styles.question}>宝贝怎么称呼你</p>
      <InvitedSelectRoleType ref={controller} inviteItem={inviteItem} />
      <div className={styles.confirm}>
        <SingleRowButton onTap={confirm}>{isBusy ? <VogLoadingButton /> : '确定'}</SingleRowButton>
      </div>
      <CloseButton onTap={onClose} color="var(--emphasis40)" padding="12px 16px 19px" />
    </DialogPanel>
  );
}
