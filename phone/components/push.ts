import type { PushMessage } from '../../server/phone_api';
import type { App } from '../app';
import type { Server } from '../server';
import type { Settings } from '../settings';
import type { Account } from './account';

const channel = 'jux_hxm_plugin';

/** How long a refused connection rests, in milliseconds. */
const pause = 5000;

/** Brings the account's messages from the server, for the channels that the app has asked for. */
export class Push {
  /** With the ticket of whoever has been online there: the next one has to ask anew. */
  readonly #channels = new Map<string, string | undefined>();
  #hasListener = false;
  #stream: EventSource | undefined;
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
      online: ({ channelId }: { channelId: string }) => {
        this.#channels.set(channelId, account.ticket);
        return { result: this.#ticket !== undefined };
      },
    });
    app.resets.subscribe(() => {
      this.#channels.clear();
      this.#hasListener = false;
    });
    account.subscribe(() => this.#follow());
    settings.subscribe(() => this.#follow());
    this.#follow();
  }

  /** Sends a message to all phones of the account, and tells how many there are. */
  async send(channelId: string, data: string) {
    const { profile } = this.account;
    if (!profile) throw new Error('Log in first');
    const { phones } = await this.server.ask<{ phones: number }>('push', {
      uid: profile.uid,
      channelId,
      pushId: crypto.randomUUID(),
      appId: 'vog',
      data,
      isSorted: false,
      seq: Date.now(),
    });
    return phones;
  }

  /** 1 while connected, else 0. */
  get #state() {
    return Number(this.#stream?.readyState === EventSource.OPEN);
  }

  /** Listens for whoever is logged in, as long as there is a network. */
  #follow() {
    const hasNetwork = this.settings.values.network !== 'none';
    const ticket = hasNetwork ? this.account.ticket : undefined;
    if (ticket === this.#ticket) return;
    this.#ticket = ticket;
    this.#connection.abort();
    this.#connection = new AbortController();
    this.#stream?.close();
    this.#tellState();
    if (ticket) void this.#connect(ticket, this.#connection.signal);
  }

  async #connect(ticket: string, signal: AbortSignal) {
    // The server may have forgotten the login, which ends it.
    await this.account.refresh();
    if (signal.aborted) return;
    const stream = new EventSource(`/phone/push?ticket=${encodeURIComponent(ticket)}`);
    this.#stream = stream;
    stream.onopen = () => this.#tellState();
    stream.onmessage = ({ data }) => this.#receive(JSON.parse(data));
    stream.onerror = () => {
      this.#tellState();
      // Otherwise the browser tries again by itself.
      if (stream.readyState !== EventSource.CLOSED) return;
      setTimeout(() => !signal.aborted && this.#connect(ticket, signal), pause);
    };
  }

  #receive(message: PushMessage) {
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
