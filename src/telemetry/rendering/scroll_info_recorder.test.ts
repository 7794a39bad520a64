/*
 * Joins the recorder, the controller and both processors through the shared centers, and checks
 * the summaries that reach an uploader. A page is summed up when another is pushed, when it is
 * popped or when the app disappears. Pages without a frame are left out.
 */
import { expect, test } from 'vitest';
import type { BaseUploadData } from '../monitor/base_data';
import { AppStatusEvent, RouterEvent } from '../monitor/base_event';
import { BaseUploader } from '../monitor/base_uploader';
import { DataController } from '../monitor/data_controller';
import { performanceDataCenter } from '../monitor/performance_data_center';
import { performanceEventCenter } from '../monitor/performance_event_center';
import { FrameData } from './frame_data';
import { JankProcessor } from './jank_processor';
import { ScrollUploadData } from './scroll_data';
import { ScrollInfoRecorder } from './scroll_info_recorder';
import { ScrollProcessor } from './scroll_processor';

test('each page that was touched is summed up once, when it is left', () => {
  const told: unknown[] = [];
  class Uploader extends BaseUploader {
    subscribedDataList() {
      return [ScrollUploadData];
    }

    upload(datum: BaseUploadData) {
      const { pageInfoData, scrollTime, jankTime } = datum as ScrollUploadData;
      told.push([pageInfoData.pageName, scrollTime, jankTime]);
    }
  }
  new Uploader();
  new ScrollInfoRecorder();
  new DataController();
  new JankProcessor();
  new ScrollProcessor();
  const push = (pageName: string) =>
    performanceEventCenter.dispatchEvent(new RouterEvent('push', { pageInfoData: { pageName } }));
  const draw = (duration: number, offset: number) =>
    performanceDataCenter.push(new FrameData(duration, offset));

  push('scrolled');
  draw(10_900, 0);
  draw(5_600, 10);
  // Only the two frames that moved count: 5_600 + 5_600 is 11_200 microseconds, rounded as a sum
  // to 11 ms.
  draw(5_600, 4);
  push('untouched');
  push('slow');
  // Longer than 33_333, so it is jank of 40 ms; it is the page's only frame and adds no scrolling.
  draw(40_000, 4);
  performanceEventCenter.dispatchEvent(new RouterEvent('pop'));
  // Drawn after the pop, this frame appears in no summary.
  draw(20_000, 9);
  push('left by leaving the app');
  draw(100, 0);
  performanceEventCenter.dispatchEvent(new AppStatusEvent('disappear'));
  draw(20_000, 9);
  // The page before was summed up on disappearing and isn't told again; this one is never left.
  push('last');

  expect(told).toEqual([
    ['scrolled', 11, 0],
    ['slow', 0, 40],
    ['left by leaving the app', 0, 0],
  ]);
});
