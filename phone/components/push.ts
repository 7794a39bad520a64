import type { PushMessage } from '../../src/platform/host_api/host_api';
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
        return { result: this.#ticket !== undefined };
      },
    });
    app.resets.subscribe(() => {
      this.#channels.clear();
      this.#hasListener = false;
    });
    this.#tabs.onmessage = ({ data }) => this.#receive(data);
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

  /** Listens for whoever is logged in, as long as there is a network. */
  #follow() {
    const hasNetwork = this.settings.values.network !== 'none';
    const ticket = hasNetwork ? this.account.ticket : undefined;
    if (ticket === this.#ticket) return;
    this.#ticket = ticket;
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

  /** Completes when the stream is closed. After an interruption the browser tries again by itself. */
  #listen(ticket: string, signal: AbortSignal) {
    const stream = new EventSource(`/phone/push?ticket=${encodeURIComponent(ticket)}`);
    return new Promise<void>((resolve) => {
      const follow = () => {
        storage.write('connected', stream.readyState === EventSource.OPEN && ticket);
        this.#tellState();
        if (stream.readyState === EventSource.CLOSED) resolve();
      };
      follow();
      stream.onopen = follow;
      stream.onerror = follow;
      stream.onmessage = ({ data }) => {
        this.#receive(data);
        this.#tabs.postMessage(data);
      };
      signal.onabort = () => {
        stream.close();
        follow();
      };
    });
  }

  #receive(text: string) {
    const message: PushMessage = JSON.parse(text);
    if (this.#channels.get(message.channelId) !== this.#ticket) return;
    this.app.tell(channel, 'onHxmMessageReceive', message);
  }

  #tellState() {
    const state = this.#state;
    if (!this.#hasListener || state === this.#toldState) return;
    this.#toldState = state;
    this.app.tell(channel, 'onNubixStateChange', { state });
  }
}
