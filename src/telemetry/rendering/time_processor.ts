/*
 * Turns the moments of a page into a record for upload, marked as the first for the first page
 * alone.
 */
import type { BaseData } from '../monitor/base_data';
import { BaseProcessor } from '../monitor/base_processor';
import { performanceDataCenter } from '../monitor/performance_data_center';
import { PageTimeData, TimeUploadData } from './page_time_data';

/** Reports how long each page took. */
export class TimeProcessor extends BaseProcessor {
  #isFirst = true;

  subscribedDataList() {
    return [PageTimeData];
  }

  process(data: BaseData) {
    if (!(data instanceof PageTimeData)) return;
    performanceDataCenter.push(new TimeUploadData(data, this.#isFirst));
    // Changed after the push, so that the first record still gets true.
    this.#isFirst = false;
  }
}
