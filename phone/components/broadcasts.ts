import type { App } from '../app';
import { Gate } from '../gate';
import type { Launcher } from './launcher';

/** Sends events to whoever listens for them in the app. */
export class Broadcasts {
  readonly #gate: Gate;
  readonly #linkGate: Gate;

  constructor(
    private readonly app: App,
    private readonly launcher: Launcher,
  ) {
    this.#gate = new Gate(app);
    this.#linkGate = new Gate(app);
    app.serve('zq.flarn.io/broadcast', { listen: () => this.#gate.open(), cancel: () => {} });
    app.serve('zq.flarn.io/broadcast.native', { channelReady: () => this.#linkGate.open() });
  }

  send(name: string, data: Record<string, unknown>) {
    this.#gate.pass(() => {
      this.app.tell('zq.flarn.io/broadcast', 'event', { key_event: name, key_data: data });
    });
  }

  /** Opens the app with a link's parameters, which it gets once it can follow links. */
  openLink(params: Record<string, string>) {
    this.launcher.open();
    this.#linkGate.pass(() => this.send('ZQLINK_SEND_BIZ_PARAM', params));
  }
}
