import { useEffect, useState } from 'react';
import { UploadSwitchConfig } from '../../moments/upload/upload_switch_config';
import { ScanDetectEvent, scanDetectNotifier } from '../../scan/engine/scan_detect_notifier';
import { scanState } from '../../scan/engine/scan_state';
import { ExposeItem } from '../../telemetry/exposure/expose_item';
import { LatestRun } from '../../toolkit/latest_run';
import type { LoadStatus } from '../../toolkit/pull_to_refresh/refresh_controller';
import { useChanges } from '../../toolkit/use_changes';
import { useSingleRun } from '../../toolkit/use_single_run';
import styles from './moment_footer.module.css';
import { MomentFooterStats } from './moment_footer_stats';
import { canScanMore, scanMore } from './scan_more';
import { findFamily } from './use_family';
import { whenOpened } from './when_opened';

const tips: Record<LoadStatus, string> = {
  idle: '上拉加载更多',
  loading: '正在加载中',
  failed: '加载失败，点击重试',
  noMore: '没有更多了',
};

interface MomentFooterProps {
  familyId: string;
  status: LoadStatus;
}

/** The end of a timeline. Who has made the family may scan the phone for more photos from here. */
export function MomentFooter({ familyId, status }: MomentFooterProps) {
  const canScan = useCanScan(familyId);
  const isScanRunning = useChanges(scanDetectNotifier, () => scanState.isScanRunning);
  const [scan] = useSingleRun(async () => {
    const family = findFamily(familyId);
    if (!family) return;
    void MomentFooterStats.click(family, 'bottom', 'scan');
    await scanMore(family, 'pagebottomcomfirm', 'button');
  });
  const expose = () => {
    const family = findFamily(familyId);
    if (family) void MomentFooterStats.expose(family);
  };

  if (!canScan) return <p className={styles.tip}>{tips[status]}</p>;
  return (
    <ExposeItem id="footer" data={undefined} onAppear={expose}>
      <div className={styles.offer}>
        <p>{tips[status]}</p>
        <button type="button" className={styles.button} onClick={scan}>
          {isScanRunning ? '正在扫描中..' : '智能备份更多照片'}
        </button>
      </div>
    </ExposeItem>
  );
}

/** Whether the family can be scanned further. */
function useCanScan(familyId: string) {
  const [canScan, setCanScan] = useState(false);

  useEffect(() => {
    const checks = new LatestRun();
    const check = async () => {
      const family = findFamily(familyId);
      if (!family) return;
      const signal = checks.start();
      // Its code is large, and the cards come first.
      await whenOpened(family);
      const isOpen = await canScanMore(family);
      if (!signal.aborted) setCanScan(isOpen);
    };
    void check();

    const isOwn = () => scanDetectNotifier.familyId === familyId;
    const endings = [
      scanDetectNotifier.subscribe(({ code }) => {
        const { ON_SCAN_DETECT_START, ON_SCAN_DETECT_FINISH } = ScanDetectEvent;
        const isChange = code === ON_SCAN_DETECT_START || code === ON_SCAN_DETECT_FINISH;
        if (isChange && isOwn()) void check();
      }),
      // Uploads go on once the backup has all that a scan has found. How far it has come is known then.
      UploadSwitchConfig.subscribe(() => {
        if (isOwn() && !scanState.isScanRunning) void check();
      }),
    ];
    return () => {
      checks.end();
      for (const end of endings) end();
    };
  }, [familyId]);

  return canScan;
}
