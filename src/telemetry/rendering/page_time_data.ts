import { BaseData, BaseUploadData } from '../monitor/base_data';
import type { PageInfoData } from '../monitor/page_info_data';

/** When a page got how far, in epoch milliseconds. */
export interface PageMoments {
  /** When it was asked for: the host may know of that earlier than the app. */
  start: number;
  appStart: number;
  firstFrame: number;
  firstContentful: number;
  interactive: number;
}

export class PageTimeData extends BaseData {
  constructor(
    readonly moments: Readonly<PageMoments>,
    readonly pageInfoData?: PageInfoData,
  ) {
    super();
  }
}

/** How long a page took, from its start and in milliseconds. */
export class TimeUploadData extends BaseUploadData {
  readonly interactTime: number;
  readonly firstFrameTime: number;
  readonly firstContentfulTime: number;
  readonly flarnStartTime: number;

  constructor(
    { moments, pageInfoData }: PageTimeData,
    /** Whether it is the first page since the app has started. */
    readonly firstOpen: boolean,
  ) {
    super(pageInfoData);
    this.interactTime = moments.interactive - moments.start;
    this.firstFrameTime = moments.firstFrame - moments.start;
    this.firstContentfulTime = moments.firstContentful - moments.start;
    this.flarnStartTime = moments.appStart - moments.start;
  }
}
