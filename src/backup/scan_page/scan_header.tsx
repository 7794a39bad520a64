import { type Ref, useEffect, useState } from 'react';
import { ScanDetectEvent, scanDetectNotifier } from '../../scan/engine/scan_detect_notifier';
import { scanState } from '../../scan/engine/scan_state';
import { assetUrl } from '../../ui/asset_url';
import { ScanCircularProgress } from '../../ui/badges/scan_circular_progress';
import styles from './scan_header.module.css';

const background = `url("${assetUrl('assets/scan_top_bg.png', 'scan_detect')}")`;

interface ScanHeaderProps {
  ref: Ref<HTMLElement>;
  onCollapse: () => void;
}

/** How far the scan is. */
export function ScanHeader({ ref, onCollapse }: ScanHeaderProps) {
  const progress = useScanProgress();
  return (
    <header ref={ref} className={styles.header} style={{ backgroundImage: background }}>
      <div className={styles.row}>
        <div>
          <div className={styles.titles}>
            <ScanCircularProgress size={16} />
            <h1 className={styles.title}>正在备份宝贝相册</h1>
            <button type="button" className={styles.collapse} onClick={onCollapse}>
              收起
            </button>
          </div>
          <p className={styles.description}>可以与亲友共享，分享美好记录</p>
        </div>
        <span className={styles.progress}>{progress}%</span>
      </div>
      <ScanLineProgress progress={progress / 100} />
    </header>
  );
}

/** In percent. What an earlier scan has reached doesn't count. */
function useScanProgress() {
  const [progress, setProgress] = useState(scanState.isScanRunning ? scanState.progress : 0);
  useEffect(
    () =>
      scanDetectNotifier.subscribe(({ code, data }) => {
        if (code === ScanDetectEvent.ON_SCAN_DETECT_START) setProgress(0);
        if (code === ScanDetectEvent.ON_ITEM_DETECT_FINISH) setProgress(data.progress);
      }),
    [],
  );
  return progress;
}

/** A bar whose colours move on as it grows. The progress is from 0 to 1. */
function ScanLineProgress({ progress }: { progress: number }) {
  const rest = 100 - progress * 100;
  return (
    <div
      className={styles.line}
      style={{ backgroundPositionX: `${rest * 2}%`, clipPath: `inset(0 ${rest}% 0 0)` }}
    />
  );
}
