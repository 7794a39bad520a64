import type { FamilyInviteItem } from '../../family/family_invite_response';
import { FamilyAvatars } from '../../login/invitation_card/family_avatars';
import { SingleRowButton } from '../../login/invitation_card/single_row_button';
import { DialogPanel } from '../../ui/dialog/dialog_panel';
import { AssetIcon } from '../../ui/icons/asset_icon';
import { VogLoadingButton } from '../../ui/page_states/vog_loading';
import styles from './invited_role_type_select_card.module.css';
import { InvitedSelectRoleType } from './invited_select_role_type';
import { useRoleChoice } from './use_role_choice';

const closeIcon = { asset: 'assets/close.png', package: 'scan_detect' };

interface InvitedRoleTypeSelectCardProps {
  inviteItem: FamilyInviteItem;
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
      <button type="button" className={styles.close} aria-label="关闭" onClick={onClose}>
        <AssetIcon item={closeIcon} width={20} height={20} color="var(--emphasis40)" />
      </button>
    </DialogPanel>
  );
}
