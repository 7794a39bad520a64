/*
 * Offers three choices in a dialog: keep the finds for later, discard them, or stay. Each button
 * closes the dialog's own route and then runs its callback, so the callback acts on the page
 * beneath.
 */
import { useRoute } from '../../toolkit/navigator/use_route';
import { DialogPanel } from '../../ui/dialog/dialog_panel';
import { AssetIcon } from '../../ui/icons/asset_icon';
import styles from './scan_confirm_exit_dialog.module.css';

const question = '对本次的扫描结果不满意吗？';

interface ScanConfirmExitDialogProps {
  onLater: () => void;
  onDiscard: () => void;
}

/** Asks what is to become of the finds before their page closes. */
export function ScanConfirmExitDialog({ onLater, onDiscard }: ScanConfirmExitDialogProps) {
  const route = useRoute();
  // Without onTap a button just closes the dialog, as 取消 does.
  const buildButton = (text: string, iconPath?: string, onTap?: () => void) => (
    <button
      type="button"
      className={styles.choice}
      onClick={() => {
        // A tap that arrives after the dialog has closed is dropped, so one choice at most takes
        // effect.
        if (!route.isOpen) return;
        route.close();
        onTap?.();
      }}
    >
      {iconPath && <AssetIcon item={{ asset: iconPath, package: 'scan_detect' }} />}
      {text}
    </button>
  );
  return (
    <DialogPanel label={question}>
      <h2 className={styles.question}>{question}</h2>
      {buildButton('暂时收起，晚些再看', 'assets/scan/time.svg', onLater)}
      {buildButton('都不满意，全部丢弃', 'assets/scan/delete.svg', onDiscard)}
      {buildButton('取消')}
    </DialogPanel>
  );
}
