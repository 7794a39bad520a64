import type { EventName, EventOf } from './channel_types';
import type { Messenger } from './messenger';

/** The other end of an `EventChannel`, for a component that lies in the page. */
export class EventLine<Name extends EventName> {
  readonly #isHeard: Promise<void>;

  constructor(
    private readonly name: Name,
    private readonly messenger: Messenger,
  ) {
    this.#isHeard = new Promise((resolve) => {
      const stopHearing = messenger.handle(name, (method) => {
        if (method === 'listen') resolve();
        else stopHearing();
      });
    });
  }

  /** Who has made the component learns its name first, and can only then listen. */
  async tell(event: EventOf<Name>) {
    await this.#isHeard;
    // It fails once nobody listens any more.
    this.messenger.call(this.name, 'event', event).catch(() => {});
  }
}
