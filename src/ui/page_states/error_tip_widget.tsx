/*
 * Shows an icon, a line of text and, if wanted, a button, with defaults that fit a missing
 * network. `onTap` serves both the button and the return of the network.
 */
import { assetUrl } from '../asset_url';
import styles from './error_tip_widget.module.css';
import { useNetworkReturn } from './use_network_return';

interface ErrorTipWidgetProps {
  errorIcon?: string;
  centerTips?: string;
  /**
   * Concerns the button alone: `onTap` still runs without it once the network is back.
   */
  showBtn?: boolean;
  btnContent?: string;
  onTap?: () => void;
}

/** Says in place of a page why it isn't there. */
export function ErrorTipWidget({
  errorIcon = 'assets/images/no_network.png',
  centerTips = '网络异常',
  showBtn = false,
  btnContent = '重试',
  onTap,
}: ErrorTipWidgetProps) {
  useNetworkReturn(onTap);
  return (
    <div className={styles.page}>
      <img className={styles.icon} src={assetUrl(errorIcon)} alt="" />
      <p className={styles.tips}>{centerTips}</p>
      {showBtn && (
        <button type="button" className={styles.button} onClick={onTap}>
          {btnContent}
        </button>
      )}
    </div>
  );
}
