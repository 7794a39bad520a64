import type { FamilyItem } from '../../family/family_item';
import { createUserTrack } from '../../telemetry/page_track/user_track_controller';

interface Opening {
  familyItem: FamilyItem;
  /** Where the page was opened from. */
  entry?: string;
  /** How many medias waited then. */
  scanCount?: string;
}

/** What is told of the page, each time under the same parameters. */
export class ScanConfirmPageStat {
  readonly delegate;

  constructor({ familyItem, entry = '', scanCount = '0' }: Opening) {
    this.delegate = {
      spmBPoint: 'uploadcomfirm',
      pageName: 'page_uploadcomfirm',
      params: {
        familyid: familyItem.familyId ?? '',
        kinship: familyItem.statRoleType ?? '',
        ev_ct: 'upload',
        entry,
        scanamount: scanCount,
      },
    };
  }

  /** The user has the backup start, or puts it off. */
  statConfirm(deleteCount: number, spmd: 'start' | 'later') {
    const params = { delete: String(deleteCount), ...this.delegate.params };
    void createUserTrack(this.delegate).click('upload', params, { spmc: 'button', spmd });
  }
}
