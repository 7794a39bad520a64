import { VogUploadStat } from '../upload/vog_upload_stat';
import { lastScanType } from './last_scan_type';
import { momentQueue } from './moment_stores';

type RunEvent = Parameters<typeof VogUploadStat.statRun>[0];

/** Tells the statistics how far the family's backup is now. Nobody waits for that. */
export function statRun(event: RunEvent, familyId: string) {
  void VogUploadStat.statRun(event, {
    familyId,
    scanType: lastScanType.getName(familyId),
    mediaCount: momentQueue.currentQueueMediaCount(familyId),
    videoCount: momentQueue.currentQueueVideoMediaCount(familyId),
    momentCount: momentQueue.currentTotalMomentCount(familyId),
    progress: momentQueue.currentProgress(familyId),
    totalTime: momentQueue.currentTotalTime(familyId),
    failedCount: momentQueue.currentFailList(familyId).length,
  });
}
