import { EventEmitter, once } from 'node:events';
import { createServer, type IncomingMessage, request, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { setTimeout as sleep } from 'node:timers/promises';
import type { Random } from '../../phone/gallery/random';
import { served } from '../../server/vite_plugin.js';

/** The phone's way to the app's files, which are always there, and to the album, which is not. */
export class Way {
  /** The album's server, while it runs. */
  albumUrl: string | undefined;
  /** How long the album's requests and answers are at most on their way, in milliseconds. */
  delay = 0;
  /** How many of the album's next answers get lost, after it has done its work. */
  losses = 0;
  /** What has asked the album to change something. */
  readonly changes: string[] = [];
  readonly #server = createServer((asked, answer) => void this.#pass(asked, answer));
  readonly #open = new Set<ServerResponse>();
  readonly #events = new EventEmitter();
  #isCut = false;

  constructor(
    private readonly appUrl: string,
    private readonly random: Random,
  ) {}

  async open() {
    await new Promise<void>((resolve) => this.#server.listen(0, 'localhost', resolve));
    return `http://localhost:${(this.#server.address() as AddressInfo).port}/`;
  }

  /** Leaves the phone without a network, or gives it back. */
  cut(isCut: boolean) {
    this.#isCut = isCut;
    if (isCut) for (const answer of this.#open) answer.destroy();
  }

  /** Completes when the phone next asks for a change, or after a second without one. */
  async waitForChange() {
    await once(this.#events, 'change', { signal: AbortSignal.timeout(1000) }).catch(() => {});
  }

  close() {
    this.#server.closeAllConnections();
    this.#server.close();
  }

  async #pass(asked: IncomingMessage, answer: ServerResponse) {
    const { method, url = '', headers } = asked;
    const isForAlbum = served.test(url);
    // Whatever happens may hit a request on its way.
    if (isForAlbum) await sleep(this.random.between(0, this.delay));
    const target = isForAlbum ? this.albumUrl : this.appUrl;
    if (!target || (isForAlbum && this.#isCut)) {
      asked.socket.destroy();
      return;
    }
    const isChange = /^\/api\/.*\/(moment|file)\//.test(url) && method !== 'GET';
    if (isChange) {
      this.changes.push(`${method} ${url.split('?')[0]}`);
      this.#events.emit('change');
    }
    if (isForAlbum) {
      this.#open.add(answer);
      answer.on('close', () => this.#open.delete(answer));
    }
    const passed = request(new URL(url, target), { method, headers }, async (answered) => {
      if (isForAlbum) await sleep(this.random.between(0, this.delay));
      if (isChange && this.losses > 0) {
        this.losses--;
        answer.destroy();
        return;
      }
      answer.writeHead(answered.statusCode ?? 500, answered.headers);
      answered.pipe(answer);
      answered.on('error', () => answer.destroy());
    });
    passed.on('error', () => answer.destroy());
    answer.on('close', () => passed.destroy());
    asked.pipe(passed);
  }
}
