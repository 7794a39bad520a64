import { AppStatusEvent, type BaseEvent, RouterEvent } from '../monitor/base_event';
import { BaseRecorder } from '../monitor/base_recorder';
import { pageInfoCenter } from '../monitor/page_info_center';
import type { PageInfoData } from '../monitor/page_info_data';
import { performanceDataCenter } from '../monitor/performance_data_center';
import { JankData } from './frame_data';
import { ScrollData, ScrollUploadData } from './scroll_data';

/** Sums up once for each page how long it was busy with scrolling and with slow frames. */
export class ScrollInfoRecorder extends BaseRecorder {
  /** Whether the page on top has still to be reported. */
  #isActive = false;

  subscribedEventList() {
    return [RouterEvent, AppStatusEvent];
  }

  onReceivedEvent(event: BaseEvent) {
    if (event instanceof AppStatusEvent) {
      if (event.eventType === 'disappear') this.reportScrollInfo();
    } else if (event instanceof RouterEvent) {
      if (event.eventType === 'pop') this.reportScrollInfo(event.pageInfoData);
      if (event.eventType === 'push') {
        // The new page lies above the one that was left.
        this.reportScrollInfo(pageInfoCenter.getLastPageInfo(1));
        this.#isActive = true;
      }
    }
  }

  /** All data are of this page: those of the last one are gone. */
  reportScrollInfo(pageInfoData?: PageInfoData) {
    if (!this.#isActive) return;
    this.#isActive = false;
    const scrolls = performanceDataCenter.pull(ScrollData);
    const janks = performanceDataCenter.pull(JankData);
    if (scrolls.length === 0 && janks.length === 0) return;
    const scrollTime = sum(scrolls.map((scroll) => scroll.scrollTime));
    const jankTime = sum(janks.map((jank) => jank.jankTime));
    performanceDataCenter.push(new ScrollUploadData(scrollTime, jankTime, pageInfoData));
  }
}

/** Adds up microseconds, to whole milliseconds. */
function sum(times: readonly number[]) {
  return Math.trunc(times.reduce((total, time) => total + time, 0) / 1000);
}
