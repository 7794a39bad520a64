/** The other side has answered a call with a failure. */
export class ChannelError extends Error {
  constructor(
    readonly code: string,
    message: string,
    readonly details: unknown = null,
  ) {
    super(message);
    this.name = 'ChannelError';
  }

  /** The code of a call that the other side doesn't know. */
  static readonly notImplemented = 'not_implemented';

  /** The code of a call while no other side is there. */
  static readonly disconnected = 'disconnected';
}
