import type { Answer, Args, Call, ChannelName, PromptMethod, ToApp, ToHost } from './channel_types';
import { type CallHandler, host } from './messenger';

/** Calls by name between the app and one component of the host, in both directions. */
export class MethodChannel<Name extends ChannelName> {
  constructor(
    readonly name: Name,
    private readonly messenger = host,
  ) {}

  /** Calls the host. Fails with a `ChannelError` when the host does. */
  invokeMethod<Method extends PromptMethod<ToHost<Name>>>(
    method: Method,
    ...[value]: Args<ToHost<Name>[Method]>
  ): Promise<Answer<ToHost<Name>[Method]>> {
    return this.messenger.call(this.name, method, value) as Promise<Answer<ToHost<Name>[Method]>>;
  }

  /**
   * Takes the calls of the host, in place of an earlier handler. The returned function ends that, and
   * tells whether it was still so.
   */
  setMethodCallHandler(handler: (...call: Call<ToApp<Name>>) => unknown) {
    return this.messenger.handle(this.name, handler as CallHandler);
  }
}
