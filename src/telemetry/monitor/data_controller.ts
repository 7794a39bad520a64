import { RouterEvent } from './base_event';
import { BaseRecorder } from './base_recorder';
import { pageInfoCenter } from './page_info_center';
import type { PageInfoData } from './page_info_data';
import { performanceDataCenter } from './performance_data_center';

/** Forgets what was measured as soon as another page is on top and all others have seen it. */
export class DataController extends BaseRecorder {
  #page: PageInfoData | undefined;

  subscribedEventList() {
    return [RouterEvent];
  }

  onReceivedEvent() {
    const page = pageInfoCenter.getCurPageInfo();
    // Only something that it covers has gone.
    if (page && page === this.#page) return;
    this.#page = page;
    performanceDataCenter.clear();
  }
}
