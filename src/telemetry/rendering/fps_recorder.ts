import { type BaseEvent, RenderEvent, RouterEvent, UserInputEvent } from '../monitor/base_event';
import { BaseRecorder } from '../monitor/base_recorder';
import { performanceDataCenter } from '../monitor/performance_data_center';
import { FrameData } from './frame_data';
import type { RenderNode } from './render_node';
import { RenderObjectUtil } from './render_object_util';
import { TimeShare } from './time_share';

/** Times the frames of a page from the first touch on, until the next page opens. */
export class FpsRecorder extends BaseRecorder {
  /** Whether the user has touched the page. Only then its moving alone is worth frames. */
  static isMeasuring = false;
  /** When the running frame began, if it is measured. */
  #frameStart: number | undefined;
  /** What scrolls in the page, as it was when it was last searched. */
  #viewport: RenderNode | undefined;
  #root: RenderNode | undefined;
  /** A list changes while it is being scrolled, when time is scarce. */
  readonly #searches = new TimeShare(300);

  subscribedEventList() {
    return [RenderEvent, RouterEvent, UserInputEvent];
  }

  onReceivedEvent(event: BaseEvent) {
    if (event instanceof UserInputEvent) {
      if (event.event.type === 'pointerdown') FpsRecorder.isMeasuring = true;
    } else if (event instanceof RouterEvent) {
      if (event.eventType === 'push') FpsRecorder.isMeasuring = false;
      // Another page scrolls elsewhere.
      this.#root = undefined;
      this.#searches.reset();
    } else if (event instanceof RenderEvent) {
      if (event.eventType === 'beginFrame') this.#handleBeginFrame(event.startTime);
      else this.#handleEndFrame(event.renderObject);
    }
  }

  getScrollOffset(root: RenderNode) {
    if (root !== this.#root) {
      this.#root = root;
      this.#searches.run(() => {
        this.#viewport = RenderObjectUtil.getScrollRenderObject(root).at(-1);
      });
    }
    return this.#viewport?.scrollOffset ?? -1;
  }

  #handleBeginFrame(startTime: number) {
    this.#frameStart = FpsRecorder.isMeasuring ? startTime : undefined;
  }

  #handleEndFrame(root: RenderNode | undefined) {
    if (!FpsRecorder.isMeasuring || this.#frameStart === undefined) return;
    const scrollOffset = root ? this.getScrollOffset(root) : -1;
    const microseconds = Math.round((performance.now() - this.#frameStart) * 1000);
    performanceDataCenter.push(new FrameData(microseconds, scrollOffset));
  }
}
