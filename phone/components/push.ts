import type { PhoneMessage } from '../../server/phone_api';
import type { App } from '../app';
import type { Server } from '../server';
import type { Settings } from '../settings';
import { storage } from '../storage';
import type { Account } from './account';

const channel = 'jux_hxm_plugin';

/** How long a refused connection rests, in milliseconds. */
const pause = 5000;

/** Brings the account's messages from the server, for the channels that the app has asked for. */
export class Push {
  /** With the ticket of whoever has been online there: the next one has to ask anew. */
  readonly #channels = new Map<string, string | undefined>();
  readonly #tabs = new BroadcastChannel('push');
  /** News of moments for which the app hasn't been online yet. */
  #waiting: PhoneMessage[] = [];
  #hasListener = false;
  #ticket: string | undefined;
  #connection = new AbortController();
  #toldState = 0;

  constructor(
    private readonly app: App,
    private readonly server: Server,
    private readonly settings: Settings,
    private readonly account: Account,
  ) {
    app.serve(channel, {
      getNUbixState: () => this.#state,
      addNUbixStateListener: () => {
        this.#hasListener = true;
        this.#toldState = this.#state;
      },
      // The app sorts the messages of a channel itself.
      addReceiver: () => {},
      online: ({ channelId }) => {
        this.#channels.set(channelId, account.ticket);
        for (const message of this.#waiting.splice(0)) this.#receive(message);
        return { result: this.#ticket !== undefined };
      },
    });
    app.resets.subscribe(() => {
      this.#channels.clear();
      this.#hasListener = false;
    });
    this.#tabs.onmessage = ({ data }) => this.#receive(JSON.parse(data));
    storage.follow('connected', () => this.#tellState());
    account.subscribe(() => this.#follow());
    settings.subscribe(() => this.#follow());
    this.#follow();
  }

  /** Sends a message to all phones of the account, and tells how many there are. */
  async send(channelId: string, data: string) {
    const { ticket } = this.account;
    if (!ticket) throw new Error('Log in first');
    const { phones } = await this.server.ask<{ phones: number }>('push', {
      ticket,
      channelId,
      pushId: crypto.randomUUID(),
      appId: 'vog',
      data,
      isSorted: false,
      seq: Date.now(),
    });
    return phones;
  }

  /** 1 while this tab or another one is connected, else 0. */
  get #state() {
    return Number(this.#ticket !== undefined && storage.read('connected') === this.#ticket);
  }

  /**
   * Where the app is among the account's news of moments: what comes after it is yet to be brought. All
   * tabs share it.
   */
  get #place() {
    return storage.read<number>(this.#placeKey);
  }

  set #place(place) {
    storage.write(this.#placeKey, place);
  }

  get #placeKey() {
    return `place/${this.account.profile?.uid}`;
  }

  /** Listens for whoever is logged in, as long as there is a network. */
  #follow() {
    const hasNetwork = this.settings.values.network !== 'none';
    const ticket = hasNetwork ? this.account.ticket : undefined;
    if (ticket === this.#ticket) return;
    this.#ticket = ticket;
    // The next connection brings them again.
    this.#waiting = [];
    this.#connection.abort();
    this.#connection = new AbortController();
    this.#tellState();
    if (ticket) void this.#connect(ticket, this.#connection.signal);
  }

  async #connect(ticket: string, signal: AbortSignal) {
    // The server may have forgotten the login, which ends it.
    await this.account.refresh();
    // One tab listens for all: a browser opens only six connections to a server.
    await navigator.locks.request('push', () => signal.aborted || this.#listen(ticket, signal));
    setTimeout(() => !signal.aborted && this.#connect(ticket, signal), pause);
  }

  /** Completes when the stream ends. The browser would open it again with the old place. */
  #listen(ticket: string, signal: AbortSignal) {
    const query = new URLSearchParams({ ticket, pos: String(this.#place ?? '') });
    const stream = new EventSource(`/phone/push?${query}`);
    return new Promise<void>((resolve) => {
      const follow = () => {
        storage.write('connected', stream.readyState === EventSource.OPEN && ticket);
        this.#tellState();
      };
      const end = () => {
        stream.close();
        follow();
        resolve();
      };
      follow();
      stream.onopen = follow;
      stream.onerror = end;
      signal.onabort = end;
      stream.addEventListener('place', ({ data }) => {
        this.#place = Number(data);
      });
      stream.onmessage = ({ data }) => {
        this.#receive(JSON.parse(data));
        this.#tabs.postMessage(data);
      };
    });
  }

  #receive(sent: PhoneMessage) {
    const { pos, ...message } = sent;
    if (!this.#ticket || this.#channels.get(message.channelId) !== this.#ticket) {
      if (pos !== undefined) this.#waiting.push(sent);
      return;
    }
    if (pos !== undefined) {
      // An earlier stream has brought it, or the app in another tab has it.
      if (pos <= (this.#place ?? 0)) return;
      this.#place = pos;
    }
    this.app.tell(channel, 'onHxmMessageReceive', message);
  }

  #tellState() {
    const state = this.#state;
    if (!this.#hasListener || state === this.#toldState) return;
    this.#toldState = state;
    this.app.tell(channel, 'onNubixStateChange', { state });
  }
}
