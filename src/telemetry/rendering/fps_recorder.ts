import { type BaseEvent, RenderEvent, RouterEvent, UserInputEvent } from '../monitor/base_event';
import { BaseRecorder } from '../monitor/base_recorder';
import { performanceDataCenter } from '../monitor/performance_data_center';
import { FrameData } from './frame_data';
import type { RenderNode } from './render_node';
import { RenderObjectUtil } from './render_object_util';

/** Times the frames of a page from the first touch on, until the next page opens. */
export class FpsRecorder extends BaseRecorder {
  #isMeasuring = false;
  /** When the running frame began, if it is measured. */
  #frameStart: number | undefined;
  /** What scrolls in the page, as it was when it was last searched. */
  #viewport: RenderNode | undefined;
  #root: RenderNode | undefined;
  #nextSearch = 0;

  subscribedEventList() {
    return [RenderEvent, RouterEvent, UserInputEvent];
  }

  onReceivedEvent(event: BaseEvent) {
    if (event instanceof UserInputEvent) {
      if (event.event.type === 'pointerdown') this.#isMeasuring = true;
    } else if (event instanceof RouterEvent) {
      if (event.eventType === 'push') this.#isMeasuring = false;
      // Another page scrolls elsewhere.
      this.#nextSearch = 0;
    } else if (event instanceof RenderEvent) {
      if (event.eventType === 'beginFrame') this.#handleBeginFrame();
      else this.#handleEndFrame(event.renderObject);
    }
  }

  getScrollOffset(root: RenderNode) {
    if (root !== this.#root) this.#search(root);
    return this.#viewport?.scrollOffset ?? -1;
  }

  /**
   * Looks for what scrolls. A list that is being scrolled can change in every frame: to look through
   * it each time would make it slow, so the searches get only a small part of the time.
   */
  #search(root: RenderNode) {
    const now = performance.now();
    if (now < this.#nextSearch) return;
    this.#root = root;
    this.#viewport = RenderObjectUtil.getScrollRenderObject(root).at(-1);
    this.#nextSearch = now + 300 * (performance.now() - now);
  }

  #handleBeginFrame() {
    this.#frameStart = this.#isMeasuring ? performance.now() : undefined;
  }

  #handleEndFrame(root: RenderNode | undefined) {
    if (!this.#isMeasuring || this.#frameStart === undefined) return;
    const scrollOffset = root ? this.getScrollOffset(root) : -1;
    const microseconds = Math.round((performance.now() - this.#frameStart) * 1000);
    performanceDataCenter.push(new FrameData(microseconds, scrollOffset));
  }
}
