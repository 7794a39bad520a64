/*
 * Compares the scroll offset of each frame with that of the frame before, and stores the frame's
 * draw time with the distance if the page has moved.
 */
import type { BaseData } from '../monitor/base_data';
import { BaseProcessor } from '../monitor/base_processor';
import { performanceDataCenter } from '../monitor/performance_data_center';
import { FrameData } from './frame_data';
import { ScrollData } from './scroll_data';

/** Finds the frames in which the page was scrolled. */
export class ScrollProcessor extends BaseProcessor {
  #lastOffset = 0;

  subscribedDataList() {
    return [FrameData];
  }

  process(data: BaseData) {
    if (data instanceof FrameData) this.scrollProcess(data);
  }

  scrollProcess({ frameDrawTime, scrollOffset }: FrameData) {
    // Offsets of 120 and then 90 give 30: scrolling back counts like scrolling on.
    const distance = Math.abs(scrollOffset - this.#lastOffset);
    this.#lastOffset = scrollOffset;
    if (distance > 0) performanceDataCenter.push(new ScrollData(frameDrawTime, distance));
  }
}
