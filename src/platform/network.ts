import { addListener, callListeners } from './listeners';

export type NetworkState = 'wifi' | 'mobile' | 'none';

class Network {
  #state: NetworkState = 'wifi';
  readonly #listeners: ((state: NetworkState) => void)[] = [];

  get state() {
    return this.#state;
  }

  /** Takes the states from the browser. Where it can't tell them apart, mobile counts as Wi-Fi. */
  followPage() {
    const connection = (navigator as { connection?: EventTarget & { type?: string } }).connection;
    const follow = () => {
      const online = connection?.type === 'cellular' ? 'mobile' : 'wifi';
      this.change(navigator.onLine ? online : 'none');
    };
    addEventListener('online', follow);
    addEventListener('offline', follow);
    connection?.addEventListener('change', follow);
    follow();
  }

  /** Hears each new state until the returned function is called. */
  listen(listener: (state: NetworkState) => void) {
    return addListener(this.#listeners, listener);
  }

  change(state: NetworkState) {
    if (state === this.#state) return;
    this.#state = state;
    callListeners(this.#listeners, state);
  }
}

export const network = new Network();
