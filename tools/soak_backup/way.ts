import { EventEmitter, once } from 'node:events';
import { createServer, type IncomingMessage, request, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { buffer } from 'node:stream/consumers';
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
  /** How many of the next changes of moments come to the album once the phone has given them up. */
  lateOnes = 0;
  /** What has asked the album to change something. */
  readonly changes: string[] = [];
  readonly #server = createServer((asked, answer) => void this.#pass(asked, answer));
  /** Those that the phone waits for, with their addresses. */
  readonly #open = new Map<ServerResponse, string>();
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

  /** Whether no call to the album is on its way. */
  get isQuiet() {
    return ![...this.#open.values()].some((url) => url.startsWith('/api/'));
  }

  /** Leaves the phone without a network, or gives it back. */
  cut(isCut: boolean) {
    this.#isCut = isCut;
    if (isCut) for (const answer of this.#open.keys()) answer.destroy();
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
    if (!target || (isForAlbum && this.#isCut) || answer.closed) {
      asked.socket.destroy();
      return;
    }
    const isChange = /^\/api\/.*\/(moment|file)\//.test(url) && method !== 'GET';
    if (isChange) {
      this.changes.push(`${method} ${url.split('?')[0]}`);
      this.#events.emit('change');
    }
    if (isChange && url.includes('/moment/') && this.lateOnes > 0) {
      this.lateOnes--;
      await this.#passLate(asked, answer);
      return;
    }
    if (isForAlbum) {
      this.#open.set(answer, url);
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

  async #passLate(asked: IncomingMessage, answer: ServerResponse) {
    const { method, url = '', headers } = asked;
    // The phone may be gone before it has sent all.
    const sent = await buffer(asked).catch(() => undefined);
    answer.destroy();
    await sleep(this.random.between(0, 3000));
    if (!sent || !this.albumUrl) return;
    const passed = request(new URL(url, this.albumUrl), { method, headers });
    passed.on('response', (answered) => answered.resume()).on('error', () => {});
    passed.end(sent);
  }
}
