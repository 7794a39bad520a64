import { callListeners } from '../listeners';
import type { EventName, EventOf } from './channel_types';
import { host } from './messenger';

/**
 * Events from one component of the host. The app calls "listen" and "cancel" on the channel's name,
 * the host calls "event" and "error" there.
 */
export class EventChannel<Name extends EventName> {
  constructor(
    private readonly name: Name,
    private readonly messenger = host,
  ) {}

  /** Hears the events until the returned function is called or somebody else listens. */
  listen(onEvent: (event: EventOf<Name>) => void, onError: (error: unknown) => void = reportError) {
    const stop = this.messenger.handle(this.name, (method, value) => {
      if (method === 'event') callListeners([onEvent], value as EventOf<Name>);
      else callListeners([onError], value);
    });
    this.messenger.call(this.name, 'listen').catch(onError);
    return () => {
      if (stop()) this.messenger.call(this.name, 'cancel').catch(onError);
    };
  }
}
