import { ChangeNotifier } from './change_notifier';
import type { NetworkState } from './host_api/phone_channel';

class Network extends ChangeNotifier<NetworkState> {
  #toldState: NetworkState | undefined;
  #pageState: NetworkState = 'wifi';
  #lastState: NetworkState = 'wifi';

  /** What the host has told counts: to the browser a server on this machine is no network. */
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

  /** Takes a state that the host tells. */
  change(state: NetworkState) {
    this.#toldState = state;
    this.#tell();
  }

  #tell() {
    const { state } = this;
    if (state === this.#lastState) return;
    this.#lastState = state;
    this.notify(state);
  }
}

export const network = new Network();
