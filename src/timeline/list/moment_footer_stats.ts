/*
 * Reports showings and clicks of the scan buttons through one shared tracker, each with the
 * family's description and what the phone is doing at that moment.
 */
import { describeFamily } from '../../family/describe_family';
import type { FamilyItem } from '../../family/family_item';
import { momentQueue } from '../../moments/engine/moment_stores';
import { scanState } from '../../scan/engine/scan_state';
import { UserTrack } from '../../telemetry/user_track';

const userTrack = new UserTrack('kirn', { spmb: 'album', pageName: 'page_album' });

/** How the album's buttons for one more scan are used. */
export const MomentFooterStats = {
  expose: (family: FamilyItem) => report('expose', family, 'bottom', 'scan'),

  click: (family: FamilyItem, spmc: string, spmd: string) => report('click', family, spmc, spmd),
};

function report(kind: 'click' | 'expose', family: FamilyItem, spmc: string, spmd: string) {
  // Read at the time of the report, not when the button was drawn. The flags go out as the strings
  // 'true' and 'false', and a family without an id is looked up under ''.
  const params = {
    ev_ct: 'manualscan',
    ...describeFamily(family),
    scanning: String(scanState.isScanRunning),
    uploading: String(momentQueue.isUploading(family.familyId ?? '')),
  };
  void userTrack[kind]('scan_manual', params, { spmc, spmd });
}
