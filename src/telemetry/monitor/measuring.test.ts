import { expect, test } from 'vitest';
import { BaseData, BaseUploadData } from './base_data';
import { AppStatusEvent, type BaseEvent, RouterEvent } from './base_event';
import { BaseProcessor } from './base_processor';
import { BaseRecorder } from './base_recorder';
import { BaseUploader } from './base_uploader';
import { DataController } from './data_controller';
import { PageRecorder, PageUploadData } from './page_recorder';
import { performanceDataCenter } from './performance_data_center';
import { performanceEventCenter } from './performance_event_center';

class Reading extends BaseData {}

/** Nobody takes it. */
class Note extends BaseData {}

class Report extends BaseUploadData {}

test('events become data, data become reports, and the next page on top starts afresh', () => {
  const steps: string[] = [];

  class Recorder extends BaseRecorder {
    subscribedEventList() {
      return [RouterEvent, AppStatusEvent];
    }

    onReceivedEvent(event: BaseEvent) {
      const page = event instanceof RouterEvent ? event.pageInfoData?.pageName : undefined;
      steps.push(`event ${page}, ${performanceDataCenter.pull(Note).length} notes`);
      performanceDataCenter.push(new Note());
      performanceDataCenter.push(new Reading());
    }
  }

  class Processor extends BaseProcessor {
    subscribedDataList() {
      return [Reading];
    }

    process() {
      performanceDataCenter.push(new Report());
    }
  }

  class Uploader extends BaseUploader {
    subscribedDataList() {
      return [Report, PageUploadData];
    }

    upload(datum: BaseUploadData) {
      steps.push(`${datum.constructor.name} of ${datum.pageInfoData.pageName}`);
    }
  }

  new Uploader();
  new Recorder();
  new PageRecorder();
  new DataController();
  new Processor();

  performanceEventCenter.dispatchEvent(new AppStatusEvent('appear'));
  const [a, b] = [{ pageName: 'a' }, { pageName: 'b' }];
  performanceEventCenter.dispatchEvent(new RouterEvent('push', { pageInfoData: a }));
  performanceEventCenter.dispatchEvent(new RouterEvent('push', { pageInfoData: b }));
  performanceEventCenter.dispatchEvent(new RouterEvent('remove', { pageInfoData: a }));
  performanceEventCenter.dispatchEvent(new RouterEvent('pop'));
  performanceEventCenter.dispatchEvent(new RouterEvent('pop'));

  expect(steps).toEqual([
    'event undefined, 0 notes',
    'Report of default',
    'event a, 1 notes',
    'Report of a',
    'PageUploadData of a',
    'event b, 0 notes',
    'Report of b',
    'PageUploadData of b',
    'event a, 0 notes',
    'Report of b',
    'event b, 1 notes',
    'Report of default',
    'event undefined, 0 notes',
    'Report of default',
  ]);
  expect(performanceDataCenter.pull(Reading)).toEqual([]);
});
