/*
 * Runs album servers as child processes on the same data and kills them at random times. A server
 * is listed in #running from the message with its address until its end, and find picks from that
 * list. Whoever ends a server on purpose takes it out first, which tells a kill from a crash.
 */
import { type ChildProcess, fork } from 'node:child_process';
import { once } from 'node:events';
import { setTimeout as sleep } from 'node:timers/promises';
import type { Random } from '../../phone/gallery/random';
import type { Disk } from './disk';

/** Servers that share their data. */
export class Servers {
  kills = 0;
  /** What those have said that have ended by themselves. */
  readonly failures: string[] = [];
  readonly #running = new Map<string, ChildProcess>();

  constructor(
    private readonly dataPath: string,
    private readonly disk: Disk,
  ) {}

  /** One that answers. It may be dead before it is asked. */
  async find(random: Random) {
    for (let i = 0; i < 3000; i++) {
      const urls = [...this.#running.keys()];
      if (urls.length > 0) return random.pick(urls);
      await sleep(20);
    }
    throw new Error('No server has started within a minute');
  }

  /** Gives the server's address. */
  async start() {
    for (let i = 0; i < 100; i++) {
      const since = Date.now();
      const server = this.#fork();
      let errors = '';
      server.stderr?.on('data', (text) => {
        errors = `${errors}${text}`.slice(-3000);
      });
      // A server that ends before it sends its address makes the race give undefined, which counts
      // as a failed start.
      const exit = once(server, 'exit').then(() => undefined);
      const url = await Promise.race([once(server, 'message').then(([url]) => String(url)), exit]);
      if (url) {
        this.#running.set(url, server);
        server.on('exit', () => {
          // kill has already removed the address, so delete gives false after a wanted end and
          // nothing is noted.
          if (!this.#running.delete(url)) return;
          this.failures.push(`A server has ended by itself:\n${errors}`);
        });
        return url;
      }
      // A full disk at any time since the fork excuses the failure, and the start is tried again,
      // up to 100 times.
      if (!this.disk.wasFull(since)) throw new Error(`A server can't start:\n${errors}`);
      await sleep(100);
    }
    throw new Error('The disk has been full for too long');
  }

  async kill(url: string) {
    const server = this.#running.get(url);
    if (!server) return;
    this.#running.delete(url);
    server.kill('SIGKILL');
    await once(server, 'exit');
  }

  /** Starts one again and again, and in the end leaves it running. */
  async killOften(count: number, random: Random) {
    for (let i = 0; i < count; i++) {
      const url = await this.start();
      await sleep(random.between(50, 2500));
      await this.kill(url);
      this.kills++;
      if (random.next() < 0.2) await this.#killEarly(random);
    }
    await this.start();
  }

  /** While it opens its data. */
  async #killEarly(random: Random) {
    const server = this.#fork();
    // Listens before the pause, because the exit of a server that ends during it would go unheard
    // and the wait below would never finish.
    const exit = once(server, 'exit');
    await sleep(random.between(600, 1200));
    server.kill('SIGKILL');
    await exit;
  }

  #fork() {
    return fork('tools/serve_album.js', {
      env: { ...process.env, ALBUM_DATA: this.dataPath },
      stdio: ['ignore', 'ignore', 'pipe', 'ipc'],
    });
  }

  async killAll() {
    for (const url of [...this.#running.keys()]) await this.kill(url);
  }
}
