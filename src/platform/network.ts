import { addListener, callListeners } from './listeners';

export type NetworkState = 'wifi' | 'mobile' | 'none';

class Network {
  #toldState: NetworkState | undefined;
  #pageState: NetworkState = 'wifi';
  #lastState: NetworkState = 'wifi';
  readonly #listeners: ((state: NetworkState) => void)[] = [];

  /** The browser is asked only where the host has told nothing: it knows no server on this machine. */
  get state() {
    return this.#toldState ?? this.#pageState;
  }

  /** Takes the states from the browser. Where it can't tell them apart, mobile counts as Wi-Fi. */
  followPage() {
    const connection = (navigator as { connection?: EventTarget & { type?: string } }).connection;
    const follow = () => {
      const online = connection?.type === 'cellular' ? 'mobile' : 'wifi';
      this.#pageState = navigator.onLine ? online : 'none';
      this.#tell();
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

  /** Takes a state that the host tells. */
  change(state: NetworkState) {
    this.#toldState = state;
    this.#tell();
  }

  #tell() {
    const { state } = this;
    if (state === this.#lastState) return;
    this.#lastState = state;
    callListeners(this.#listeners, state);
  }
}

export const network = new Network();
