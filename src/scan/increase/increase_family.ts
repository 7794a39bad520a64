import type { FamilyItem } from '../../family/family_item';
import { FamilyMoHelper } from '../../family/family_mo_helper';
import { openMomentModel } from '../../moments/engine/moment_stores';
import type { MediaItem } from '../../moments/media/media_item';
import { zqAccountPlugin } from '../../shell/plugins/zq_account_plugin';
import { toValueText } from '../../shell/utils/value_text';
import { findKnownMedias } from '../engine/find_known_medias';
import { scannedFamilies, scanTimes } from '../engine/scan_times';
import { supportScan } from '../support_scan';
import { increaseLog } from './increase_log';
import { increaseTimes, isWithinDay } from './increase_times';

/** If more medias are left after a day's scan, it would take weeks to come to the last ones. */
const maxLeft = 1000;

/** One of the families for which the daily scan looks. */
export class IncreaseFamily {
  /** What it has found. */
  readonly medias: MediaItem[] = [];
  /** Those of which the phone could say nothing. */
  readonly #unseen: MediaItem[] = [];
  #leftCount = 0;
  #newestLeft = 0;

  private constructor(
    readonly familyItem: FamilyItem,
    /** What was taken before is left to the full scan, or to nobody. */
    readonly scanEndTime: number,
    readonly isKnown: (media: MediaItem) => boolean,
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
      start = firstScan || (await FamilyMoHelper.getRecentlyPublishNewMoTime(familyId));
      if (start <= 0) return skip('该家庭成员从未发过mo');
      await increaseTimes.setStart(familyId, start);
    }
    const scannedFrom = scanTimes.getLastScanStartTime(familyId) * 1000;
    return new IncreaseFamily(family, scannedFrom || start, await findKnownMedias(familyId));
  }

  /** Whether a media is new to the family's user, in whatever way it might have come to them. */
  isNew(media: MediaItem) {
    return (media.dateAdded ?? 0) >= this.scanEndTime && !this.isKnown(media);
  }

  /** Takes a media that is new to the family, once the phone has looked at it. */
  async take(media: MediaItem) {
    if (media.isBaby) this.medias.push(media);
    else if (!media.isSeen) this.#unseen.push(media);
    else {
      const published = await openMomentModel(this.familyItem.familyId ?? '');
      await published.settle([media]);
    }
  }

  /** To be called after a scan, unless the phone could look at nothing. */
  async settleUnseen() {
    const published = await openMomentModel(this.familyItem.familyId ?? '');
    await published.settleUnseen(this.#unseen);
  }

  /** Counts a new media that today's scan doesn't come to. They come from the newest on. */
  leave({ dateAdded = 0 }: MediaItem) {
    if (this.#leftCount === 0) this.#newestLeft = dateAdded;
    this.#leftCount++;
  }

  /** Has a full scan take all that is left, if that is much and the user has such scans. */
  async handOn() {
    const { familyId = '', createdBy } = this.familyItem;
    if (this.#leftCount <= maxLeft || !scanTimes.getLastScanStartTime(familyId)) return;
    const { uid } = await zqAccountPlugin.currentAccountInfo();
    if (createdBy !== uid && !(await scannedFamilies.has(familyId))) return;
    scanTimes.setLastScanStartTime(familyId, this.#newestLeft / 1000);
  }
}
