import { ExceptionRecorder } from '../rendering/exception_recorder';
import { FpsProcessor } from '../rendering/fps_processor';
import { FpsRecorder } from '../rendering/fps_recorder';
import { JankProcessor } from '../rendering/jank_processor';
import { ScrollInfoRecorder } from '../rendering/scroll_info_recorder';
import { ScrollProcessor } from '../rendering/scroll_processor';
import { TimeProcessor } from '../rendering/time_processor';
import { TimeRecorder } from '../rendering/time_recorder';
import type { BaseEvent } from './base_event';
import { DataController } from './data_controller';
import { PageRecorder } from './page_recorder';
import { performanceEventCenter } from './performance_event_center';
import { RequestRecorder } from './request_recorder';

/** Measures the app while it runs, from the events that it is told. */
class Performance {
  /** Starts measuring. Whoever is built first hears of events and data first. */
  init() {
    new FpsRecorder();
    new TimeRecorder();
    new ExceptionRecorder();
    new ScrollInfoRecorder();
    new PageRecorder();
    new DataController();
    new RequestRecorder();

    new FpsProcessor();
    new TimeProcessor();
    new JankProcessor();
    new ScrollProcessor();
  }

  /** Never fails: an error of the monitor is no error of the app, and isn't recorded either. */
  pushEvent(event: BaseEvent) {
    try {
      performanceEventCenter.dispatchEvent(event);
    } catch (error) {
      console.error(error);
    }
  }
}

export const performanceMonitor = new Performance();
