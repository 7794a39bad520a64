/*
 * Draws a ring that fills with the percentage of a running download.
 */
import styles from './download_cover.module.css';

/** Lies on a page while its media is being saved. */
export function DownloadCover({ progress }: { progress: number }) {
  // A `pathLength` of 100 makes the dash length equal the percentage, so 25 fills a quarter. At 0
  // the arc is left out.
  return (
    <div className={styles.cover}>
      <svg
        className={styles.ring}
        role="progressbar"
        aria-label="下载进度"
        aria-valuenow={progress}
        viewBox="0 0 50 50"
      >
        <circle className={styles.track} cx="25" cy="25" r="22" />
        {progress > 0 && (
          <circle cx="25" cy="25" r="22" pathLength="100" strokeDasharray={`${progress} 100`} />
        )}
      </svg>
      下载中
    </div>
  );
}
