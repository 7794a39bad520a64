import { ChangeNotifier } from '../src/platform/change_notifier';
import { ChannelError } from '../src/platform/channels/channel_error';
import type { HostPort } from '../src/platform/channels/host_port';
import { Messenger } from '../src/platform/channels/messenger';
import type { EventLog } from './event_log';

/** What a component answers, by the names of its methods. */
type Methods = Readonly<Record<string, (args: never) => unknown>>;

interface CallWithCallback {
  readonly callbackId: number;
  readonly data: unknown;
}

/** The app as the phone's components reach it. It can start anew at any time, also by itself. */
export class App {
  /** Told when the app ends, and before a new one starts: what it has said no longer holds. */
  readonly resets = new ChangeNotifier<void>();
  readonly #messenger = new Messenger();
  #port: HostPort | undefined;

  constructor(private readonly log: EventLog) {}

  get isConnected() {
    return this.#port !== undefined;
  }

  connect(port: HostPort) {
    this.disconnect();
    this.#messenger.connect(port);
    this.#port = port;
  }

  disconnect() {
    this.#port = undefined;
    this.resets.notify();
  }

  /** Calls the app, if it is there, without waiting for it. */
  tell(channel: string, method: string, args?: unknown) {
    if (!this.#port) return;
    this.#messenger.call(channel, method, args).catch((error: ChannelError) => {
      this.log.add('failure', `${channel} ${method}`, error.message);
    });
  }

  /** Takes the app's calls to one component. */
  serve(channel: string, methods: Methods) {
    this.#messenger.handle(channel, (name, args) => {
      const method = Object.hasOwn(methods, name) ? methods[name] : undefined;
      if (!method) {
        throw new ChannelError(ChannelError.notImplemented, `"${channel}" has no "${name}"`);
      }
      if (isWithCallback(args)) this.#callBack(channel, method, args);
      else return method(args as never);
    });
  }

  /**
   * Such a call is answered by a call of the phone's own, later where it takes time. What is known
   * at once arrives before the call itself has returned.
   */
  #callBack(channel: string, method: Methods[string], { callbackId, data }: CallWithCallback) {
    const port = this.#port;
    const answer = (data: unknown) => {
      // A new app counts its calls anew, and would take the answer for one of its own.
      if (port === this.#port) this.tell(channel, 'onInvokeCallback', { callbackId, data });
    };
    const result = method(data as never);
    if (result instanceof Promise) void result.then(answer);
    else answer(result);
  }
}

function isWithCallback(args: unknown): args is CallWithCallback {
  return typeof args === 'object' && args !== null && 'callbackId' in args;
}
