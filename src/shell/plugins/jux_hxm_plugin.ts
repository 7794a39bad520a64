import { callListeners } from '../../platform/listeners';
import { BasePlugin } from './base_plugin';
import { HxmMessage } from './hxm_message';

/** The host's push component. Whoever has joined it once hears it as long as the app runs. */
class JuxHxmPlugin extends BasePlugin<'jux_hxm_plugin'> {
  /** By the channel whose messages they take. */
  readonly #receivers = new Map<string | undefined, ((message: HxmMessage) => void)[]>();
  readonly #stateListeners = new Set<(state: number) => void>();

  constructor() {
    super('jux_hxm_plugin');
    this.setMethodCallHandler((method, args) => {
      console.info(`JuxHxmPlugin _handler call=${method}`);
      if (method !== 'onHxmMessageReceive' && method !== 'onNubixStateChange') return;
      if (!args) console.info(`${method} arguments is null`);
      else if (method === 'onHxmMessageReceive') this.#receive(HxmMessage.fromJson(args));
      else this.#changeState(args.state);
    });
  }

  /** How the platform is connected, in numbers of the host's own. */
  get nubixState() {
    return this.invokeMethod('getNUbixState');
  }

  addNUbixStateListener(listener: (state: number) => void) {
    this.#stateListeners.add(listener);
    this.invokeMethod('addNUbixStateListener');
  }

  addReceiver(channelId: string, receiver: (message: HxmMessage) => void) {
    const receivers = this.#receivers.get(channelId) ?? [];
    this.#receivers.set(channelId, [...receivers, receiver]);
    this.invokeMethod('addReceiver', { channelId });
  }

  /**
   * Has the receiver take a channel's messages, and connects the user to it. To be called whenever
   * somebody has logged in: the host connects one user at a time.
   */
  receive(channelId: string, userId: string, receiver: (message: HxmMessage) => void) {
    const isNew = !this.#receivers.get(channelId)?.includes(receiver);
    if (isNew) this.addReceiver(channelId, receiver);
    return this.online(channelId, 'vog', userId, false);
  }

  /** Connects the user to a channel. False also when the host confirms it only after its answer. */
  async online(channelId: string, bizId: string, userId: string, disableSync: boolean) {
    const data = { channelId, bizId, userId, disableSync };
    let result: unknown = false;
    console.info(`invokeMethodWithCallback online data=${JSON.stringify(data)}`);
    const callback = (answer?: { result: boolean }) => {
      console.info(`online ret=${JSON.stringify(answer)}`);
      result = answer?.result;
      return false;
    };
    await this.invokeMethodWithCallback('online', callback, data);
    return result === true;
  }

  #receive(message: HxmMessage) {
    const { channelId } = message;
    console.info(`_notifyHxmMessageCallback channelId=${channelId}, data=${message}`);
    callListeners(this.#receivers.get(channelId) ?? [], message);
  }

  #changeState(state: number) {
    console.info(`_notifyNubixStateChange state: ${state}`);
    callListeners([...this.#stateListeners], state);
  }
}

export const juxHxmPlugin = new JuxHxmPlugin();
