import type { CallHandler } from '../../platform/channels/messenger';
import { MethodChannel } from '../../platform/channels/method_channel';
import { callListeners } from '../../platform/listeners';
import { integer, map, record } from '../../toolkit/record';

class PluginAnswer extends record({ callbackId: integer('callbackId'), data: map('data') }) {}

/** Takes one answer of the host and tells whether it waits for more of them. */
export type PluginCallback = (data: Record<string, unknown> | undefined) => boolean;

/**
 * One component of the host that answers some calls later than they return, once or many times:
 * such a call carries an id, and each answer comes back as a call with that id.
 */
export class BasePlugin {
  readonly #channel: MethodChannel;
  readonly #callbacks = new Map<number, PluginCallback>();
  #lastCallbackId = 0;

  constructor(name: string) {
    this.#channel = new MethodChannel(name);
    this.setMethodCallHandler(() => {});
  }

  invokeMethod<Answer = unknown>(method: string, args?: unknown) {
    return this.#channel.invokeMethod<Answer>(method, args);
  }

  /** Gives the call's id as soon as the host has taken it. */
  async invokeMethodWithCallback(
    method: string,
    callback: PluginCallback,
    data: Record<string, unknown> = {},
  ) {
    const callbackId = ++this.#lastCallbackId;
    this.#callbacks.set(callbackId, callback);
    await this.#channel.invokeMethod(method, { callbackId, data });
    return callbackId;
  }

  /** Passes every call of the host on. It never hears what the handler makes of them. */
  setMethodCallHandler(handler: CallHandler) {
    this.#channel.setMethodCallHandler((method, args) => {
      if (method === 'onInvokeCallback') this.#answer(args);
      callListeners([handler], method, args);
    });
  }

  #answer(args: unknown) {
    const { callbackId: id, data } = PluginAnswer.fromJson(args);
    if (id === undefined) throw new TypeError('An answer carries its callback id');
    const callback = this.#callbacks.get(id);
    if (!callback) return;
    try {
      const isWaiting: unknown = callback(data);
      if (typeof isWaiting !== 'boolean') {
        throw new TypeError('A callback tells whether it waits for more');
      }
      if (!isWaiting) this.#callbacks.delete(id);
    } catch (error) {
      // The host hears of it too, but the fault is ours.
      reportError(error);
      throw error;
    }
  }
}
