import type { FamilyItem } from '../../family/family_item';
import type { DateItem } from '../../moments/media/date_item';
import type { MediaItem } from '../../moments/media/media_item';

/** Why a scan has ended: at its last media, or early with enough moments or after a minute. */
export type DoneReason = 'maxamount' | 'mo' | 'minute';

/**
 * What anybody may know of the scan that runs or ran last. Only the scan itself changes it. It stands
 * here for the statistics and the daily scan, which the scan calls.
 */
export const scanState = {
  isScanRunning: false,
  familyItem: undefined as FamilyItem | undefined,
  /** Whether what is found waits for the user. */
  persistMode: false,
  /** Percent. */
  progress: 0,
  /** How many moments are complete. */
  momentCount: 0,
  doneReason: 'maxamount' as DoneReason,
  /** The newer and the older end of what is scanned, in epoch seconds. */
  detectStartDate: 0,
  detectEndDate: 0,
  /** The newest days first. */
  dateItems: [] as readonly DateItem[],
  /** What has come to a moment last. */
  lastMediaItem: undefined as MediaItem | undefined,
};
