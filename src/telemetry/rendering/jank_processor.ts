import type { BaseData } from '../monitor/base_data';
import { BaseProcessor } from '../monitor/base_processor';
import { performanceDataCenter } from '../monitor/performance_data_center';
import { calFps, frameTime } from './cal_fps';
import { FrameData, JankData, JankUploadData } from './frame_data';

/** A frame that takes longer is jank. Both in microseconds. */
const longestFrame = 33_333;

/** A run of slow frames that takes no longer isn't told. */
const longestRun = 100_000;

/** Tells of each frame that took far too long, and of the run of frames that it began. */
export class JankProcessor extends BaseProcessor {
  #run: FrameData[] = [];
  #runTime = 0;

  subscribedDataList() {
    return [FrameData];
  }

  process(data: BaseData) {
    if (data instanceof FrameData) this.jankProcess(data);
  }

  jankProcess(frame: FrameData) {
    const { frameDrawTime } = frame;
    const isJank = frameDrawTime > longestFrame;
    if (isJank) performanceDataCenter.push(new JankData(frameDrawTime));

    const isSmooth = frameDrawTime < frameTime;
    if (isSmooth && this.#runTime > longestRun && this.#run.length > 1) this.#endRun();
    if (!isJank && this.#run.length === 0) return;
    this.#run.push(frame);
    this.#runTime += frameDrawTime;
  }

  #endRun() {
    const run = this.#run;
    this.#run = [];
    this.#runTime = 0;
    const durations = run.map((frame) => frame.frameDrawTime).filter((duration) => duration > 0);
    const [start = -1, end = -1] = [run[0]?.scrollOffset, run.at(-1)?.scrollOffset];
    performanceDataCenter.push(new JankUploadData(calFps(durations), start, end));
  }
}
