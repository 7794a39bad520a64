import { type CallHandler, host } from './messenger';

/** Calls by name between the app and one component of the host, in both directions. */
export class MethodChannel {
  constructor(
    readonly name: string,
    private readonly messenger = host,
  ) {}

  /**
   * Calls the other side. Arguments and answer are JSON values, the answer null when there is
   * none. Fails with a `ChannelError` when the other side does.
   */
  invokeMethod<Answer = unknown>(method: string, args?: unknown): Promise<Answer> {
    return this.messenger.call(this.name, method, args) as Promise<Answer>;
  }

  /**
   * Takes the calls of the other side, in place of an earlier handler. The returned function ends
   * that, and tells whether it was still so.
   */
  setMethodCallHandler(handler: CallHandler) {
    return this.messenger.handle(this.name, handler);
  }
}
