import { encodeJson } from '../encode_json';
import { ChannelError } from './channel_error';
import type { HostPort } from './host_port';

/** Answers the calls of one channel. What it gives or fails with goes back to the caller. */
export type CallHandler = (method: string, args: unknown) => unknown;

type Message =
  | { type: 'call'; id: number; channel: string; method: string; args: unknown }
  | { type: 'result'; id: number; result: unknown }
  | { type: 'error'; id: number; code: string; message: string; details: unknown };

interface Caller {
  resolve(result: unknown): void;
  reject(error: Error): void;
}

/** One end of a port: it carries the calls of all channels and brings each answer to its caller. */
export class Messenger {
  #port: HostPort | undefined;
  #lastId = 0;
  readonly #callers = new Map<number, Caller>();
  readonly #handlers = new Map<string, CallHandler>();

  /** Takes a port. Nobody is left to answer what went out on an earlier one. */
  connect(port: HostPort) {
    this.#port = port;
    this.#callers.clear();
    port.listen((text) => this.#receive(JSON.parse(text), port));
  }

  call(channel: string, method: string, args: unknown = null): Promise<unknown> {
    return new Promise((resolve, reject) => {
      if (!this.#port) throw new ChannelError(ChannelError.disconnected, 'Nobody is connected');
      this.#lastId++;
      this.#port.post(encodeJson({ type: 'call', id: this.#lastId, channel, method, args }));
      this.#callers.set(this.#lastId, { resolve, reject });
    });
  }

  /**
   * Takes the calls of a channel, in place of an earlier handler. The returned function ends that,
   * and tells whether it was still so.
   */
  handle(channel: string, handler: CallHandler) {
    this.#handlers.set(channel, handler);
    return () => this.#handlers.get(channel) === handler && this.#handlers.delete(channel);
  }

  #receive(message: Message, port: HostPort) {
    if (message.type === 'call') {
      this.#answer(message, port);
      return;
    }
    const caller = this.#callers.get(message.id);
    this.#callers.delete(message.id);
    if (message.type === 'result') caller?.resolve(message.result);
    else caller?.reject(new ChannelError(message.code, message.message, message.details));
  }

  async #answer({ id, channel, method, args }: Message & { type: 'call' }, port: HostPort) {
    const post = (answer: Message) => port.post(encodeJson(answer));
    try {
      const handler = this.#handlers.get(channel);
      if (!handler) throw new ChannelError(ChannelError.notImplemented, `No channel "${channel}"`);
      const result = await handler(method, args);
      post({ type: 'result', id, result: result ?? null });
    } catch (error) {
      const { code, details } =
        error instanceof ChannelError ? error : { code: 'error', details: null };
      const message = error instanceof Error ? error.message : String(error);
      try {
        post({ type: 'error', id, code, message, details });
      } catch {
        post({ type: 'error', id, code, message, details: null });
      }
    }
  }
}

/** The app's end of the port to its host. */
export const host = new Messenger();
