import type { FamilyItem } from '../../family/family_item';
import { FamilyMoHelper } from '../../family/family_mo_helper';
import type { MediaItem } from '../../moments/media/media_item';
import { toValueText } from '../../shell/utils/value_text';
import { findKnownMedias } from '../engine/find_known_medias';
import { scanTimes } from '../engine/scan_times';
import { supportScan } from '../support_scan';
import { increaseLog } from './increase_log';
import { increaseTimes, isWithinDay } from './increase_times';

/** One of the families for which the daily scan looks. */
export class IncreaseFamily {
  /** What it has found. */
  readonly medias: MediaItem[] = [];

  private constructor(
    readonly familyItem: FamilyItem,
    /** What came to the phone before is not new. */
    readonly scanEndTime: number,
    private readonly isKnown: (media: MediaItem) => boolean,
  ) {}

  /** There is none if the family has no part in a scan that begins now. */
  static async admit(family: FamilyItem, now: number) {
    const { familyId = '' } = family;
    const skip = (reason: string) => {
      increaseLog.add(`${reason}, 跳过: ${toValueText(family.toJson())}`);
      return undefined;
    };
    if (!supportScan(family)) return skip('该家庭成员不支持增量扫描');
    const firstScan = Math.trunc(scanTimes.getFirstScanStartTime(familyId) * 1000);
    if (firstScan > 0 && isWithinDay(now, firstScan)) {
      return skip('该家庭成员当天已经触发了首次扫描');
    }
    let start = await increaseTimes.getStart(familyId);
    if (start <= 0) {
      const lastMoment = await FamilyMoHelper.getRecentlyPublishNewMoTime(familyId);
      if (lastMoment <= 0) return skip('该家庭成员从未发过mo');
      // The first scan has looked at nothing that came after its start.
      start = firstScan > 0 ? firstScan : lastMoment;
    }
    return new IncreaseFamily(family, start, await findKnownMedias(familyId));
  }

  /** Whether a media is new to the family's user, in whatever way it might have come to them. */
  isNew(media: MediaItem) {
    return (media.dateAdded ?? 0) >= this.scanEndTime && !this.isKnown(media);
  }
}
