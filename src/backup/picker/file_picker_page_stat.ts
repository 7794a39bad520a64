import { describeFamily } from '../../family/describe_family';
import type { FamilyItem } from '../../family/family_item';
import { createUserTrack } from '../../telemetry/page_track/user_track_controller';

/** How the page is used, each time under the same parameters. */
export class FilePickerPageStat {
  readonly delegate;

  constructor(family: FamilyItem) {
    this.delegate = {
      spmBPoint: 'localalbum',
      pageName: 'page_localalbum',
      params: { ...describeFamily(family), ev_ct: 'album' },
    };
  }

  statCompleteButtonClick() {
    const params = { ...this.delegate.params };
    const codes = { spmc: 'submit', spmd: 'submit' };
    void createUserTrack(this.delegate).click('submit_click', params, codes);
  }
}
