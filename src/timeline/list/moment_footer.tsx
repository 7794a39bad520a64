/*
 * Ends a timeline with a tip about loading and, where useCanScan allows it, a button for one more
 * scan. The button's text follows scanState, read again at each notice of the scan detector, while
 * a click hands over to scanMore, which asks for consent or opens the running scan.
 */
import { scanDetectNotifier } from '../../scan/engine/scan_detect_notifier';
import { scanState } from '../../scan/engine/scan_state';
import { ExposeItem } from '../../telemetry/exposure/expose_item';
import type { LoadStatus } from '../../toolkit/pull_to_refresh/refresh_controller';
import { useChanges } from '../../toolkit/use_changes';
import { useSingleRun } from '../../toolkit/use_single_run';
import styles from './moment_footer.module.css';
import { MomentFooterStats } from './moment_footer_stats';
import { scanMore } from './scan_more';
import { useCanScan } from './use_can_scan';
import { findFamily } from './use_family';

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
    // Looked up at the click and not at the render, since the family may have gone in between.
    // Then nothing is counted or scanned.
    const family = findFamily(familyId);
    if (!family) return;
    MomentFooterStats.click(family, 'bottom', 'scan');
    // The position codes are for a second click report, which scanMore sends only after the user
    // has agreed and the scan was started.
    await scanMore(family, 'pagebottomcomfirm', 'button');
  });
  const expose = () => {
    const family = findFamily(familyId);
    if (family) MomentFooterStats.expose(family);
  };

  // Covers both false and undefined, so no button flashes up while the check is still running.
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
