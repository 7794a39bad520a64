import { useEffect, useState } from 'react';
import { UploadSwitchConfig } from '../../moments/upload/upload_switch_config';
import { ScanDetectEvent, scanDetectNotifier } from '../../scan/engine/scan_detect_notifier';
import { scanState } from '../../scan/engine/scan_state';
import { eventBus } from '../../shell/events/event_bus';
import { LatestRun } from '../../toolkit/latest_run';
import { canScanMore } from './scan_more';
import { findFamily } from './use_family';
import { whenOpened } from './when_opened';

/** Whether the family can be scanned further. Nothing until that is known. */
export function useCanScan(familyId: string) {
  const [canScan, setCanScan] = useState<boolean>();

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
      // A daily scan may have left much to a full one.
      eventBus.on('SIM_EVENT_SCAN_INCREASE_RESULT', () => void check()),
    ];
    return () => {
      checks.end();
      for (const end of endings) end();
    };
  }, [familyId]);

  return canScan;
}
