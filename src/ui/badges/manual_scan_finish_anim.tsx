import { assetUrl } from '../asset_url';
import styles from './manual_scan_finish_anim.module.css';

/** Tells that what a scan has found waits for the user. */
export function ManualScanFinishAnim() {
  return (
    <span className={styles.badge}>
      <img
        className={styles.mark}
        src={assetUrl('assets/upload/done.svg', 'scan_detect')}
        alt="扫描结果待确认"
      />
    </span>
  );
}
