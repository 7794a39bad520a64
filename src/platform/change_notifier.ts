import { addListener, callListeners } from './listeners';

/** What most notifiers tell: an integer code, with what belongs to it. */
export interface ChangeEvent<Data = Record<string, unknown>, Code extends number = number> {
  readonly code: Code;
  readonly data: Data;
}

/** Tells its listeners of each change at once, the oldest first. */
export class ChangeNotifier<Event = ChangeEvent> {
  readonly #listeners: ((event: Event) => void)[] = [];

  /** Hears each change until the returned function is called. */
  readonly subscribe = (listener: (event: Event) => void) => addListener(this.#listeners, listener);

  notify(event: Event) {
    callListeners(this.#listeners, event);
  }
}
