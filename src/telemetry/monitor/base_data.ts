import { pageInfoCenter } from './page_info_center';
import type { PageInfoData } from './page_info_data';

/** Something measured. */
export abstract class BaseData {
  /** When it was made, in epoch milliseconds. */
  readonly time = Date.now();
}

/** Something measured that is ready to be reported, for the current page unless it names another. */
export abstract class BaseUploadData extends BaseData {
  constructor(
    readonly pageInfoData: PageInfoData = pageInfoCenter.getCurPageInfo() ?? {
      pageName: 'default',
    },
  ) {
    super();
  }
}
