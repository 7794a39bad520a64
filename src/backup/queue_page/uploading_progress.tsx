import { assetUrl } from '../../ui/asset_url';
import styles from './uploading_progress.module.css';

/** An arrow in a circle that rises as long as it is shown. */
export function UploadingProgress() {
  const arrow = assetUrl('assets/upload/up.svg', 'scan_detect');
  return (
    <span className={styles.circle}>
      <span className={styles.arrows}>
        <img src={arrow} alt="" />
        <img src={arrow} alt="" />
      </span>
    </span>
  );
}
