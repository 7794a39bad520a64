/*
 * Holds a bounded list of reports in memory and notifies its listeners after each new one.
 */
import { ChangeNotifier } from '../src/platform/change_notifier';

export interface LoggedEvent {
  readonly id: number;
  readonly time: Date;
  readonly kind: 'log' | 'track' | 'monitor' | 'failure';
  readonly name: string;
  readonly details: unknown;
}

const limit = 200;

/** The last things that the app has reported, the newest first. */
export class EventLog extends ChangeNotifier<void> {
  #events: readonly LoggedEvent[] = [];
  #lastId = 0;

  get events() {
    return this.#events;
  }

  add(kind: LoggedEvent['kind'], name: string, details?: unknown) {
    const event = { id: ++this.#lastId, time: new Date(), kind, name, details };
    // Builds a new array, so one handed out earlier never changes. Keeping 199 old events leaves
    // room for the new one within the limit of 200.
    this.#events = [event, ...this.#events.slice(0, limit - 1)];
    this.notify();
  }
}
