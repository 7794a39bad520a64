import { RouterEvent } from './base_event';
import { BaseRecorder } from './base_recorder';
import { performanceDataCenter } from './performance_data_center';

/** Forgets what was measured as soon as pages change and all others have seen it. */
export class DataController extends BaseRecorder {
  subscribedEventList() {
    return [RouterEvent];
  }

  onReceivedEvent() {
    performanceDataCenter.clear();
  }
}
