import type { App } from '../app';
import { Gate } from '../gate';
import type { Launcher } from './launcher';

/** Opens the app's pages. */
export class Pages {
  readonly #gate: Gate;
  /** When the phone has asked for a page whose time the app has yet to take, in epoch milliseconds. */
  #askedAt: number | undefined;

  constructor(
    private readonly app: App,
    private readonly launcher: Launcher,
  ) {
    this.#gate = new Gate(app);
    app.serve('zq.flarn.io/router', { channelReady: () => this.#gate.open() });
    app.serve('high_available', {
      getStartTime: () => {
        // The app's own pages start when it says.
        const time = this.#askedAt ?? Date.now();
        this.#askedAt = undefined;
        return String(time);
      },
    });
  }

  /** Opens the container with the app's first screen. */
  openFirst() {
    this.#askedAt = Date.now();
    const container = { name: '/flarn/flarnFragment', params: {}, id: crypto.randomUUID() };
    this.app.tell('host', 'openContainer', container);
  }

  /** Opens a page by its path, as soon as the app takes that. */
  open(path: string, params: Record<string, string>) {
    this.launcher.open();
    this.#gate.pass(() => {
      this.#askedAt = Date.now();
      this.app.tell('zq.flarn.io/router', 'open_page', { path, params });
    });
  }
}
