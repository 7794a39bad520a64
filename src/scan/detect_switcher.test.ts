/*
 * Feeds series of detection costs to the shared DetectSwitcher and checks which mode it settles on
 * and which sizes it writes to DetectConfig.
 */
import { beforeEach, expect, test } from 'vitest';
import { MediaItem } from '../moments/media/media_item';
import { connectTestHost } from '../platform/test_host';
import { DetectConfig } from './detect_config';
import { DetectSwitcher } from './detect_switcher';

beforeEach(() => {
  connectTestHost().handle('jux_kpx_plugin', () => null);
  DetectSwitcher.reset();
  return () => DetectSwitcher.reset();
});

/** Costs and how often they come, and the mode with the sizes after that. */
test.each([
  ['a fast phone after 14 detections', [[80, 14]], [1, 512, 320]],
  ['a fast phone', [[80, 15]], [3, 1536, 512]],
  ['a faster phone', [[100, 15]], [2, 1024, 320]],
  ['a slow phone', [[170, 100]], [1, 512, 320]],
  [
    'a phone that was slow at first',
    [
      [200, 15],
      [20, 3],
    ],
    [2, 1024, 320],
  ],
  [
    'a phone that gets faster later on',
    [
      [120, 15],
      [1, 500],
    ],
    [2, 1024, 320],
  ],
])('%s', (_, costs, wanted) => {
  // The first 5 calls are not counted, so a switch needs at least 15. For the phone that was slow
  // at first, ten costs of 200 and two of 20 average exactly 170, which is not below the limit;
  // the third 20 makes it 2060 / 13, about 158, and mode 2 follows.
  for (const [detectCost = 0, count = 0] of costs) {
    const media = Object.assign(new MediaItem(), { detectCost });
    for (let left = count; left > 0; left--) DetectSwitcher.onFinishDetect(media);
  }
  const { mediaSize, modelConfig } = DetectConfig;
  expect([DetectSwitcher.switchMode, mediaSize, modelConfig.max_size]).toEqual(wanted);
});
