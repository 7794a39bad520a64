import { callListeners } from '../listeners';
import { host } from './messenger';
import { MethodChannel } from './method_channel';

/**
 * Events from one component of the host. The app calls "listen" and "cancel" on the channel's name,
 * the host calls "event" and "error" there.
 */
export class EventChannel {
  readonly #channel: MethodChannel;

  constructor(name: string, messenger = host) {
    this.#channel = new MethodChannel(name, messenger);
  }

  /** Hears the events until the returned function is called or somebody else listens. */
  listen(onEvent: (event: unknown) => void, onError: (error: unknown) => void = reportError) {
    const stop = this.#channel.setMethodCallHandler((method, value) => {
      callListeners([method === 'event' ? onEvent : onError], value);
    });
    this.#channel.invokeMethod('listen').catch(onError);
    return () => {
      if (stop()) this.#channel.invokeMethod('cancel').catch(onError);
    };
  }
}
