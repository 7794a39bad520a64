import { useRoute } from '../../toolkit/navigator/use_route';
import styles from './confirm_dialog.module.css';
import { DialogPanel } from './dialog_panel';
import { PillButton } from './pill_button';

interface ConfirmDialogProps {
  title?: string;
  desc: string;
  onClickConfirm?: () => void;
  onClickCancel?: () => void;
  confirmText?: string;
  cancelText?: string;
  /** Whether the buttons close the dialog, before their action runs. */
  autoDismiss?: boolean;
}

/** Asks the user whether to go on. */
export function ConfirmDialog({
  title,
  desc,
  onClickConfirm,
  onClickCancel,
  confirmText = '确定',
  cancelText = '取消',
  autoDismiss = true,
}: ConfirmDialogProps) {
  const route = useRoute();
  const handleClick = (button: 'cancel' | 'confirm') => {
    if (!route.isOpen) return;
    console.info(`_handleBtnClick:_BtnId.${button}`);
    if (autoDismiss) route.close();
    if (button === 'confirm') onClickConfirm?.();
    else onClickCancel?.();
  };

  return (
    <DialogPanel label={title || desc} className={styles.dialog}>
      {title && <h2 className={styles.title}>{title}</h2>}
      <p className={styles.description}>{desc}</p>
      <div className={styles.buttons}>
        <PillButton onClick={() => handleClick('cancel')}>{cancelText}</PillButton>
        <PillButton isPrimary onClick={() => handleClick('confirm')}>
          {confirmText}
        </PillButton>
      </div>
    </DialogPanel>
  );
}
