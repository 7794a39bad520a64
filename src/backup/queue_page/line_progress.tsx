import { assetUrl } from '../../ui/asset_url';
import styles from './line_progress.module.css';

/** A thin bar as wide as there is room. Stripes run through the filled share, which is from 0 to 1. */
export function LineProgress({ progress }: { progress: number }) {
  const rest = `${100 - 100 * Math.min(progress, 1)}%`;
  return (
    <div
      className={styles.track}
      role="progressbar"
      aria-label="进度"
      aria-valuenow={Math.round(100 * progress)}
    >
      <div
        className={styles.filled}
        style={{ clipPath: `inset(0 ${rest} 0 0)`, transition: progress < 1 ? undefined : 'none' }}
      >
        <div
          className={styles.stripes}
          style={{
            backgroundImage: `url("${assetUrl('assets/upload/progress_bg.png', 'scan_detect')}")`,
          }}
        />
      </div>
    </div>
  );
}
