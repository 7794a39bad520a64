import type { FamilyItem } from '../../family/family_item';
import { ScanType } from '../../moments/engine/last_scan_type';
import { TimeUtils } from '../../shell/utils/time_utils';
import { DetectConfig } from '../detect_config';
import { GalleryReader } from './gallery_reader';
import { MediaPages } from './media_pages';
import { scanTimes } from './scan_times';

const month = 2_592_000;

/** The most medias of a scan for the user's own family. */
const ownMaxCount = 5000;

export interface ScanPlan {
  /** The newer and the older end, in epoch seconds. Without time between them nothing is left. */
  readonly startTime: number;
  readonly endTime: number;
  readonly maxCount: number;
  /** A test scan has none. */
  readonly scanType?: ScanType;
}

/** Decides what the family's next scan looks at. */
export function planScan(family: FamilyItem, isOwn: boolean): ScanPlan {
  const now = Date.now() / 1000;
  const birth = family.earliestKidBornDate;
  // Of a newborn there are photos of the time before.
  const endTime = birth / 1000 - (TimeUtils.isSameDayInMillis(birth, Date.now()) ? 3 * month : 0);
  const { testMode, maxMonthCount, maxLoadCount: maxCount } = DetectConfig;
  if (testMode) {
    const earliest = maxMonthCount > 0 ? now - maxMonthCount * month : endTime;
    return { startTime: now, endTime: Math.max(endTime, earliest), maxCount };
  }
  const resumeTime = scanTimes.getLastScanStartTime(family.familyId ?? '');
  const startTime = resumeTime || now;
  if (!isOwn) return { startTime, endTime, maxCount, scanType: ScanType.confirm };
  const scanType = resumeTime ? ScanType.pageBottom : ScanType.firstScan;
  return { startTime, endTime, maxCount: ownMaxCount, scanType };
}

/** The medias that a scan looks at. For an own family the first one takes those of any time. */
export function listMedias({ startTime, endTime, maxCount, scanType }: ScanPlan) {
  const window = scanType === ScanType.firstScan ? {} : { startTime, endTime };
  const { customDetectPath: detectPath } = DetectConfig;
  return new MediaPages(new GalleryReader({ ...window, detectPath }), maxCount);
}
