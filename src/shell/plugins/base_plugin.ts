import type {
  Args,
  Call,
  ChannelName,
  LateAnswer,
  LateMethod,
  ToApp,
  ToHost,
} from '../../platform/channels/channel_types';
import { type CallHandler, host } from '../../platform/channels/messenger';
import { MethodChannel } from '../../platform/channels/method_channel';
import { callListeners } from '../../platform/listeners';
import { integer, map, record } from '../../toolkit/record';

class PluginAnswer extends record({ callbackId: integer('callbackId'), data: map('data') }) {}

/** Takes one answer of the host and tells whether it waits for more of them. */
export type PluginCallback<Answer = Record<string, unknown>> = (
  data: Answer | undefined,
) => boolean;

/**
 * One component of the host that answers some calls later than they return, once or many times:
 * such a call carries an id, and each answer comes back as a call with that id.
 */
export class BasePlugin<Name extends ChannelName> extends MethodChannel<Name> {
  readonly #callbacks = new Map<number, PluginCallback>();
  #lastCallbackId = 0;

  constructor(name: Name) {
    super(name);
    this.setMethodCallHandler(() => {});
  }

  /** Gives the call's id as soon as the host has taken it. */
  async invokeMethodWithCallback<Method extends LateMethod<ToHost<Name>>>(
    method: Method,
    callback: PluginCallback<LateAnswer<ToHost<Name>[Method]>>,
    ...[data]: Args<ToHost<Name>[Method]>
  ) {
    const callbackId = ++this.#lastCallbackId;
    this.#callbacks.set(callbackId, callback as PluginCallback);
    await host.call(this.name, method, { callbackId, data: data ?? {} });
    return callbackId;
  }

  /** Passes every call of the host on. It never hears what the handler makes of them. */
  override setMethodCallHandler(handler: (...call: Call<ToApp<Name>>) => unknown) {
    return host.handle(this.name, (method, args) => {
      if (method === 'onInvokeCallback') this.#answer(args);
      callListeners([handler as CallHandler], method, args);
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
