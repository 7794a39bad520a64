/*
 * Stores a record for each route event that pushes a page. Other route events, such as a pop or a
 * replacement, arrive here too but leave no record.
 */
import { BaseUploadData } from './base_data';
import { type BaseEvent, RouterEvent } from './base_event';
import { BaseRecorder } from './base_recorder';
import { performanceDataCenter } from './performance_data_center';

/** A page has been opened. */
export class PageUploadData extends BaseUploadData {}

export class PageRecorder extends BaseRecorder {
  subscribedEventList() {
    return [RouterEvent];
  }

  onReceivedEvent(event: BaseEvent) {
    if (event instanceof RouterEvent && event.eventType === 'push') {
      performanceDataCenter.push(new PageUploadData());
    }
  }
}
