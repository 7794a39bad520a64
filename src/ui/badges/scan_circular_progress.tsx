import { assetUrl } from '../asset_url';
import styles from './scan_circular_progress.module.css';

interface ScanCircularProgressProps {
  size?: number;
  /** A picture among the assets of the scan's pages. */
  imagePath?: string;
}

/** A ring that turns as long as it is shown. */
export function ScanCircularProgress({
  size = 20,
  imagePath = 'assets/loading.png',
}: ScanCircularProgressProps) {
  return (
    <span className={styles.place} style={{ width: size, height: size }}>
      <img className={styles.ring} src={assetUrl(imagePath, 'scan_detect')} alt="" />
    </span>
  );
}
