import type { BaseEvent } from './base_event';
import {
  type EventType,
  performanceEventCenter,
  type TimingObserver,
} from './performance_event_center';

/**
 * Makes data of events. It is subscribed as soon as it is built, so `subscribedEventList` can't read
 * fields.
 */
export abstract class BaseRecorder implements TimingObserver {
  constructor() {
    performanceEventCenter.subscribe(this, this.subscribedEventList());
  }

  abstract subscribedEventList(): readonly EventType[];
  abstract onReceivedEvent(event: BaseEvent): void;
}
