import { ChangeNotifier } from '../src/platform/change_notifier';
import { answerCalls } from '../src/platform/channels/answer_calls';
import type { ChannelError } from '../src/platform/channels/channel_error';
import type {
  Answers,
  Args,
  ChannelName,
  ToApp,
  ToHost,
} from '../src/platform/channels/channel_types';
import type { HostPort } from '../src/platform/channels/host_port';
import { Messenger } from '../src/platform/channels/messenger';
import type { EventLog } from './event_log';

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
  tell<Name extends ChannelName, Method extends keyof ToApp<Name> & string>(
    channel: Name,
    method: Method,
    ...[value]: Args<ToApp<Name>[Method]>
  ) {
    this.#call(channel, method, value);
  }

  /** Takes the app's calls to one component. */
  serve<Name extends ChannelName>(channel: Name, answers: NoInfer<Answers<ToHost<Name>>>) {
    const answer = answerCalls(channel, answers);
    this.#messenger.handle(channel, (method, value) => {
      if (!isWithCallback(value)) return answer(method, value);
      this.#callBack(channel, value.callbackId, answer(method, value.data));
    });
  }

  /**
   * Such a call is answered by a call of the phone's own, later where it takes time. What is known
   * at once arrives before the call itself has returned.
   */
  #callBack(channel: string, callbackId: number, result: unknown) {
    const port = this.#port;
    const answer = (data: unknown) => {
      // A new app counts its calls anew, and would take the answer for one of its own.
      if (port === this.#port) this.#call(channel, 'onInvokeCallback', { callbackId, data });
    };
    if (result instanceof Promise) void result.then(answer);
    else answer(result);
  }

  #call(channel: string, method: string, value: unknown) {
    if (!this.#port) return;
    this.#messenger.call(channel, method, value).catch((error: ChannelError) => {
      this.log.add('failure', `${channel} ${method}`, error.message);
    });
  }
}

function isWithCallback(value: unknown): value is CallWithCallback {
  return typeof value === 'object' && value !== null && 'callbackId' in value;
}
