import { EventChannel } from '../../platform/channels/event_channel';
import { MethodChannel } from '../../platform/channels/method_channel';
import { callListeners, removeListener } from '../../platform/listeners';
import { map, record, text } from '../../toolkit/record';
import type { AppEvents } from './app_events';

type EventName = keyof AppEvents;
type BusListener<Name extends EventName> = (data: AppEvents[Name]) => void;
/** Most events carry nothing. */
type EventData<Name extends EventName> = undefined extends AppEvents[Name]
  ? [data?: AppEvents[Name]]
  : [data: AppEvents[Name]];

class Broadcast extends record({
  name: text('key_event'),
  data: map('key_data'),
}) {}

/** The app's events by name. What the host broadcasts arrives as if the app had emitted it. */
class EventBus {
  readonly #broadcasts = new EventChannel('zq.flarn.io/broadcast');
  readonly #host = new MethodChannel('zq.flarn.io/broadcast.native');
  readonly #listeners = new Map<string, BusListener<never>[]>();
  #hearsHost = false;

  /** Hears the event until the returned function is called. */
  on<Name extends EventName>(name: Name, listener: BusListener<Name>) {
    if (!this.#hearsHost) this.#hearHost();
    const listeners = this.#listeners.get(name);
    if (listeners) listeners.push(listener);
    else this.#listeners.set(name, [listener]);
    return () => this.off(name, listener);
  }

  /** Removes a listener once, or without one every listener of the event, whoever added it. */
  off<Name extends EventName>(name: Name, listener?: BusListener<Name>) {
    if (listener) removeListener<BusListener<never>>(this.#listeners.get(name) ?? [], listener);
    else this.#listeners.delete(name);
  }

  /** Calls the listeners at once, the newest first. The host hears nothing of it. */
  emit<Name extends EventName>(name: Name, ...[data]: EventData<Name>) {
    callListeners((this.#listeners.get(name) ?? []).toReversed(), data as never);
  }

  /** Tells the host that somebody waits for the links that open the app. */
  readyLaunchEvent() {
    this.#host.invokeMethod('channelReady');
  }

  #hearHost() {
    this.#hearsHost = true;
    const emit = (event: unknown) => {
      if (event === null) return;
      const { name, data } = Broadcast.fromJson(event);
      if (name) this.emit(name as 'ZQLINK_SEND_BIZ_PARAM', data);
    };
    this.#broadcasts.listen(emit, () => {});
  }
}

export const eventBus = new EventBus();
