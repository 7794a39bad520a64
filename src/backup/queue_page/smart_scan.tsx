import { useEffect } from 'react';
import { scanDetectNotifier } from '../../scan/engine/scan_detect_notifier';
import { scanState } from '../../scan/engine/scan_state';
import { ULog } from '../../shell/plugins/ulog';
import { useChanges } from '../../toolkit/use_changes';
import { ScanCircularProgress } from '../../ui/badges/scan_circular_progress';
import { StatusRow } from './status_row';
import styles from './status_row.module.css';

/** How far the scan is that runs, and which days it looks through. */
export function SmartScan() {
  const range = useChanges(scanDetectNotifier, getScanDateRange);
  useEffect(() => ULog.i('UploadQueuePage', 'smartScan animation rebuild'));
  return (
    <StatusRow
      icon={<ScanCircularProgress size={24} imagePath="assets/upload/scanBlue.png" />}
      title={<ScanProcessText />}
      text={range}
    />
  );
}

function ScanProcessText() {
  const progress = useChanges(scanDetectNotifier, () => scanState.progress);
  return (
    <>
      智能扫描中... <span className={styles.percent}>{progress}%</span>
    </>
  );
}

/** From the older day to the newer one. */
function getScanDateRange() {
  const { detectStartDate, detectEndDate } = scanState;
  if (detectStartDate <= 0 || detectEndDate <= 0) return '';
  return `(${formatTime(detectEndDate)} - ${formatTime(detectStartDate)})`;
}

function formatTime(seconds: number) {
  const date = new Date(Math.trunc(seconds) * 1000);
  return `${date.getFullYear()}年${date.getMonth() + 1}月${date.getDate()}日`;
}
