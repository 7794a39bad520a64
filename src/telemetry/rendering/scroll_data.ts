import { BaseData, BaseUploadData } from '../monitor/base_data';
import type { PageInfoData } from '../monitor/page_info_data';

/** A frame in which the page was scrolled. */
export class ScrollData extends BaseData {
  constructor(
    /** How long the frame took, in microseconds. */
    readonly scrollTime: number,
    /** How far it went, in pixels. */
    readonly scrollOffset: number,
  ) {
    super();
  }
}

/** How long a page was busy with scrolling and with slow frames, in milliseconds. */
export class ScrollUploadData extends BaseUploadData {
  constructor(
    readonly scrollTime: number,
    readonly jankTime: number,
    pageInfoData?: PageInfoData,
  ) {
    super(pageInfoData);
  }
}
