/*
 * Explains one permission and reports through `onConfirm` what the user does: agree, cancel, or
 * come back to the app. The dialog neither asks for the permission nor checks it; it leaves that
 * to the callback.
 */
import { useEffect, useEffectEvent } from 'react';
import { lifecycle } from '../../platform/lifecycle';
import { useBackGuard } from '../../toolkit/navigator/use_back_guard';
import { assetUrl } from '../asset_url';
import { DialogPanel } from '../dialog/dialog_panel';
import { PillButton } from '../dialog/pill_button';
import styles from './permission_dialog.module.css';

/** "resumeCheck": the user comes back to the app. */
export type PermissionAnswer = 'ok' | 'cancel' | 'resumeCheck';

interface PermissionDialogContentProps {
  title: string;
  iconPath: string;
  permissionName: string;
  description: string;
  /**
   * When false, the back key is refused and the buttons have to be used.
   */
  canGoBack: boolean;
  /**
   * Can run several times for one dialog: 'resumeCheck' comes with each return to the app and
   * isn't a decision by itself.
   */
  onConfirm: (answer: PermissionAnswer) => void;
}

/** Explains what a permission is good for. */
export function PermissionDialogContent({
  title,
  iconPath,
  permissionName,
  description,
  canGoBack,
  onConfirm,
}: PermissionDialogContentProps) {
  useBackGuard(() => canGoBack);
  // As an effect event it calls the `onConfirm` of the latest render, although the subscription
  // below is made only once.
  const resume = useEffectEvent(() => {
    console.info('_PermissionDialogContentState resumed');
    onConfirm('resumeCheck');
  });
  // The function that `subscribe` returns serves as the cleanup, so a closed dialog no longer
  // reports returns to the app.
  useEffect(() => lifecycle.subscribe((state) => state === 'resumed' && resume()), []);

  return (
    <DialogPanel label={title} className={styles.dialog}>
      <h2 className={styles.title}>{title}</h2>
      <div className={styles.permission}>
        <img src={assetUrl(iconPath, 'permission_helper')} alt="" width={40} height={40} />
        <p className={styles.name}>{permissionName}</p>
        <p className={styles.description}>{description}</p>
      </div>
      <PillButton isPrimary className={styles.authorize} onClick={() => onConfirm('ok')}>
        去授权
      </PillButton>
      <button type="button" className={styles.refuse} onClick={() => onConfirm('cancel')}>
        取消
      </button>
    </DialogPanel>
  );
}
