/*
 * Shows what is lost without the permission and passes the decision on: `onChoice` gets true for
 * going on to grant it and false for skipping it. What follows from either is up to that callback.
 */
import { DialogPanel } from '../dialog/dialog_panel';
import { PillButton } from '../dialog/pill_button';
import styles from './permission_dialog.module.css';

interface ConfirmPermissionDialogProps {
  /**
   * Serves as the visible text and as the label of the panel.
   */
  tips: string;
  onChoice: (isWanted: boolean) => void;
}

/** Tells those who refuse a permission what they lose. */
export function ConfirmPermissionDialog({ tips, onChoice }: ConfirmPermissionDialogProps) {
  return (
    <DialogPanel label={tips} className={styles.dialog}>
      <p className={styles.tips}>{tips}</p>
      <PillButton isPrimary className={styles.authorize} onClick={() => onChoice(true)}>
        去授权
      </PillButton>
      <button type="button" className={styles.refuse} onClick={() => onChoice(false)}>
        跳过授权
      </button>
    </DialogPanel>
  );
}
