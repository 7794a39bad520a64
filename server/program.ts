import { type ChildProcess, fork } from 'node:child_process';
import { once } from 'node:events';
import { fileURLToPath } from 'node:url';

/** The file is to blame, and would be the next time. */
export class UselessFile extends Error {}

interface Process {
  readonly child: ChildProcess;
  /** Aborted once it has ended. */
  readonly ended: AbortSignal;
}

/** Somebody who waits for a process. */
interface Asker {
  readonly take: (process: Process) => void;
  readonly fail: (error: unknown) => void;
}

/** In megabytes. A film of some hours fits. */
const memory = 256;

/**
 * A program of this folder that reads what people have uploaded, in processes of its own. They may send
 * anything, and two kilobytes are enough to describe millions of frames: what takes too much time or
 * memory ends its process, and the server goes on.
 */
export class Program {
  readonly #path: string;
  readonly #patience: number;
  /** How many processes are starting: never fewer than there are askers. */
  #starting = 0;
  /** Those with nothing to do, and when each ends. */
  readonly #idle = new Map<Process, NodeJS.Timeout>();
  readonly #askers: Asker[] = [];

  /**
   * Each process does one thing, unless it is to wait so many milliseconds for the next: to start one
   * takes longer than most of what they do.
   */
  constructor(name: string, patience = 0) {
    this.#path = fileURLToPath(new URL(name, import.meta.url));
    this.#patience = patience;
  }

  /** Somebody will soon ask. */
  prepare() {
    if (this.#starting + this.#idle.size === 0) this.#start();
  }

  /** Fails if there is no answer after so many milliseconds. To wait for a process doesn't count. */
  async ask<Answer>(question: object, time: number) {
    const process = this.#wake() ?? (await this.#wait());
    const { child, ended } = process;
    const timer = setTimeout(() => child.kill('SIGKILL'), time);
    try {
      child.send(question);
      const [answer] = await once(child, 'message', { signal: ended });
      if (this.#patience === 0) child.kill('SIGKILL');
      else this.#offer(process);
      if (!answer) throw new UselessFile('The program can make nothing of it');
      return answer as Answer;
    } finally {
      clearTimeout(timer);
    }
  }

  /** For a process that is starting, or for one that is done before. */
  #wait() {
    return new Promise<Process>((take, fail) => {
      this.#askers.push({ take, fail });
      if (this.#askers.length > this.#starting) this.#start();
    });
  }

  async #start() {
    this.#starting += 1;
    try {
      this.#offer(await this.#fork());
    } catch (error) {
      this.#askers.shift()?.fail(error);
    } finally {
      this.#starting -= 1;
    }
  }

  async #fork(): Promise<Process> {
    const child = fork(this.#path, {
      execArgv: [`--max-old-space-size=${memory}`],
      serialization: 'advanced',
      stdio: ['ignore', 'ignore', 'ignore', 'ipc'],
    });
    // It doesn't keep the server from ending, and ends with it.
    child.unref();
    child.channel?.unref();
    const ending = new AbortController();
    const process = { child, ended: ending.signal };
    child.once('exit', () => {
      this.#forget(process);
      ending.abort();
    });
    await once(child, 'message', { signal: ending.signal });
    return process;
  }

  #offer(process: Process) {
    const asker = this.#askers.shift();
    if (asker) return asker.take(process);
    const end = () => {
      this.#forget(process);
      process.child.kill('SIGKILL');
    };
    this.#idle.set(process, setTimeout(end, this.#patience).unref());
  }

  /** The one that has worked last: those that are too many get to their end. */
  #wake() {
    const process = [...this.#idle.keys()].at(-1);
    if (process) this.#forget(process);
    return process;
  }

  #forget(process: Process) {
    clearTimeout(this.#idle.get(process));
    this.#idle.delete(process);
  }
}
