/*
 * Collects measured frames until one comes more than a second after the window began. Then it
 * pushes their average rate and whether the page scrolled. Time is checked as frames arrive, so
 * those before a rest wait for the next one.
 */
import type { BaseData } from '../monitor/base_data';
import { BaseProcessor } from '../monitor/base_processor';
import { performanceDataCenter } from '../monitor/performance_data_center';
import { calFps } from './cal_fps';
import { FpsUploadData, FrameData } from './frame_data';

/** The least time that frames are collected for, in milliseconds. */
const windowLength = 1000;

/** Tells how smooth the frames of each second were. */
export class FpsProcessor extends BaseProcessor {
  #windowStart: number | undefined;
  #frames: FrameData[] = [];

  subscribedDataList() {
    return [FrameData];
  }

  process(data: BaseData) {
    if (data instanceof FrameData) this.fpsProcess(data);
  }

  fpsProcess(frame: FrameData) {
    this.#frames.push(frame);
    this.#windowStart ??= frame.time;
    if (frame.time - this.#windowStart <= windowLength) return;
    // The frame that closes a window still counts in it, and its time starts the next: frames at
    // 0, 1000 and 1001 ms make one sample of three.
    this.#windowStart = frame.time;
    this.collectSample();
  }

  /** Closes the window. */
  collectSample() {
    const frames = this.#frames;
    this.#frames = [];
    // One offset unlike the first is enough, as in 0, 3, 0.
    const isScroll = frames.some(({ scrollOffset }) => scrollOffset !== frames[0]?.scrollOffset);
    const avgFps = calFps(frames.map(({ frameDrawTime }) => frameDrawTime));
    performanceDataCenter.push(new FpsUploadData(avgFps, isScroll));
  }
}
