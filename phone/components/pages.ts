import type { App } from '../app';
import { Gate } from '../gate';
import type { Launcher } from './launcher';

const firstContainer = { name: '/flarn/flarnFragment', params: {}, id: 'first' };
const secondContainer = { ...firstContainer, id: 'second' };

/** How long the app may take to open a page, in milliseconds. */
const patience = 1000;

/** Opens the app's pages. */
export class Pages {
  readonly #gate: Gate;
  /** When the phone last asked for a page, in epoch milliseconds. 0 once the app has read it. */
  #askedAt = 0;

  constructor(
    private readonly app: App,
    private readonly launcher: Launcher,
  ) {
    this.#gate = new Gate(app);
    app.serve('zq.flarn.io/router', { channelReady: () => this.#gate.open() });
    app.serve('high_available', {
      getStartTime: () => {
        // An older time belongs to a path that led nowhere: this page the app opens by itself, now.
        const now = Date.now();
        const time = now - this.#askedAt < patience ? this.#askedAt : now;
        this.#askedAt = 0;
        return String(time);
      },
    });
  }

  /** Opens the container with the app's first screen. */
  openFirst() {
    this.#startPage();
    this.app.tell('host', 'openContainer', firstContainer);
  }

  /** Opens the first screen once more, in a container above all that the app shows. */
  openSecond() {
    this.launcher.open();
    this.#gate.pass(() => {
      this.closeSecond();
      this.#startPage();
      this.app.tell('host', 'openContainer', secondContainer);
    });
  }

  closeSecond() {
    this.app.tell('host', 'closeContainer', secondContainer);
  }

  /** Opens a page by its path, as soon as the app takes that. */
  open(path: string, params: Record<string, string>) {
    this.launcher.open();
    this.#gate.pass(() => {
      this.#startPage();
      this.app.tell('zq.flarn.io/router', 'open_page', { path, params });
    });
  }

  /** A page starts when the app is asked for it. */
  #startPage() {
    this.#askedAt = Date.now();
  }
}
