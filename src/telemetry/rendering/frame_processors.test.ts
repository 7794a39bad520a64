/*
 * Feeds frames of chosen durations, in microseconds, to the two processors and pulls what they
 * have pushed. The data center is shared, so it is cleared before each test. Both tables keep
 * close to the limits, where one microsecond decides.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { performanceDataCenter } from '../monitor/performance_data_center';
import { FpsProcessor } from './fps_processor';
import { FpsUploadData, FrameData, JankData, JankUploadData } from './frame_data';
import { JankProcessor } from './jank_processor';

beforeEach(() => performanceDataCenter.clear());
afterEach(() => void vi.useRealTimers());

test.each([
  { name: 'smooth', durations: [16_666, 0, 9_000], offsets: [5, 5, 5], avgFps: 60 },
  { name: 'one too slow', durations: [10_000, 16_667, 10_000], offsets: [0, 3, 0], avgFps: 45 },
  { name: 'slow', durations: [10_000, 20_000, 40_000], offsets: [0, 0, 1], avgFps: 30 },
])('frames are told together after more than a second: $name', (frames) => {
  vi.useFakeTimers({ toFake: ['Date'] });
  const processor = new FpsProcessor();
  for (const [index, duration] of frames.durations.entries()) {
    // Checked before each frame, so a sample that came ahead of the third one would fail here.
    expect(performanceDataCenter.pull(FpsUploadData)).toEqual([]);
    processor.process(new FrameData(duration, frames.offsets[index] ?? 0));
    // The frames come at 0, 1000 and 1001 ms. Exactly a second doesn't close the window yet; the
    // third frame does.
    vi.advanceTimersByTime(index === 0 ? 1000 : 1);
  }
  const { avgFps, name } = frames;
  const isScroll = name !== 'smooth';
  expect(performanceDataCenter.pull(FpsUploadData)).toMatchObject([{ avgFps, isScroll }]);
});

// Each frame ends one pixel further down than the one before it.
test.each([
  { name: 'frames just fast enough', durations: [33_333, 33_333, 33_333, 33_333, 0], janks: 0 },
  {
    name: 'slow frames',
    durations: [1000, 33_334, 20_000, 50_000, 1000],
    janks: 2,
    told: { fps: 60 * (3 / 9), startOffset: 1, endOffset: 3 },
  },
  { name: 'a single one, still open', durations: [100_001, 1000], janks: 1 },
  {
    name: 'a single one, with the next',
    durations: [100_001, 1000, 1000],
    janks: 1,
    told: { fps: 60 * (2 / 8), startOffset: 0, endOffset: 1 },
  },
  { name: 'too short a run', durations: [50_000, 50_000, 1000], janks: 2 },
  { name: 'a run without a smooth frame', durations: [60_000, 60_000, 16_666], janks: 2 },
])('jank: $name', ({ durations, janks, told }) => {
  const processor = new JankProcessor();
  for (const [offset, duration] of durations.entries()) {
    // In "slow frames", 33_334 opens the run and 20_000 and 50_000 bring it to 103_334, above the
    // limit of 100_000. The smooth frame after them ends it without joining, hence the offsets 1
    // to 3. A single slow frame needs a second one in its run first, so there the next smooth
    // frame joins and the one after it ends the run.
    processor.process(new FrameData(duration, offset));
  }
  expect(performanceDataCenter.pull(JankData)).toHaveLength(janks);
  // Runs that are still open push nothing: two frames of 50_000 only reach the limit, and 16_666
  // isn't short enough to count as smooth.
  expect(performanceDataCenter.pull(JankUploadData)).toMatchObject(told ? [told] : []);
});
