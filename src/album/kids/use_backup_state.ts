import { useEffect, useEffectEvent, useState } from 'react';
import type { FamilyItem } from '../../family/family_item';
import { MomentEvent, momentNotifier } from '../../moments/engine/moment_notifier';
import { MomentQueueActiveState, type QueueState } from '../../moments/queue/queue_state';
import { afterFrame } from '../../platform/after_frame';
import { ScanDetectEvent, scanDetectNotifier } from '../../scan/engine/scan_detect_notifier';
import { scanState } from '../../scan/engine/scan_state';
import { eventBus } from '../../shell/events/event_bus';
import { LatestRun } from '../../toolkit/latest_run';
import { loadCode } from '../../toolkit/load_code';
import { useChanges } from '../../toolkit/use_changes';

/** How far scan and backup of a family are. */
export interface BackupState {
  /** Whether any family's scan runs. */
  readonly isScanRunning: boolean;
  /** Percent. It stays at 100 until the badge has shown the scan's end. */
  readonly scanPercent: number;
  /** Whether what a scan has found waits for the user. */
  readonly hasPendingResult: boolean;
  /** There is none as long as nothing was heard of the backup. */
  readonly queueState?: QueueState;
}

/** Follows scan and backup of one family. Also gives what to call once the scan's end was shown. */
export function useBackupState(family: FamilyItem): [BackupState, onUploaded: () => void] {
  const [scanPercent, setScanPercent] = useState(0);
  const [hasPendingResult, setPendingResult] = useState(false);
  const [queueState, setQueueState] = useState<QueueState>();
  const isScanRunning = useChanges(scanDetectNotifier, () => scanState.isScanRunning);

  const checkResult = useEffectEvent(async (run: AbortSignal) => {
    // The first screen comes before this code.
    await afterFrame();
    const { ScanOpenHelper } = await loadCode(() => import('../../scan/scan_open_helper'));
    const isPending = await ScanOpenHelper.hasPendingScanResult(family);
    if (!run.aborted) setPendingResult(isPending);
  });

  const { familyId } = family;
  useEffect(() => {
    const checks = new LatestRun();
    const check = () => void checkResult(checks.start());
    check();
    const unsubscribe = [
      scanDetectNotifier.subscribe(({ code, data }) => {
        const isOwn = scanDetectNotifier.familyId === familyId;
        if (code === ScanDetectEvent.ON_ITEM_DETECT_FINISH && isOwn) setScanPercent(data.progress);
        if (code !== ScanDetectEvent.ON_SCAN_DETECT_FINISH) return;
        if (!isOwn) {
          // While any scan runs, no results count as pending.
          check();
        } else if (data.persistMode && !data.isEmpty) {
          checks.end();
          setPendingResult(true);
        } else if (!data.isEmpty) {
          // The queue may have had nothing to do, and now gets what was found.
          setQueueState((state) => (state === MomentQueueActiveState.finished ? undefined : state));
        }
      }),
      momentNotifier.subscribe(({ code, data }) => {
        const isOwn = code === MomentEvent.ON_MOMENT_QUEUE_STATE && data.familyId === familyId;
        if (isOwn) setQueueState(data.active_state);
      }),
      // It may have been another family's.
      eventBus.on('SDM_EVENT_SCAN_RESULT_HANDLED', check),
    ];
    return () => {
      checks.end();
      for (const end of unsubscribe) end();
    };
  }, [familyId]);

  const state = { isScanRunning, scanPercent, hasPendingResult, queueState };
  return [state, () => setScanPercent(0)];
}
