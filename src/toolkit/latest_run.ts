/**
 * Work that waits for answers, of which only the newest run counts. A run asks its signal after each
 * answer, and hands it to the requests that it makes.
 */
export class LatestRun {
  #current = new AbortController();

  constructor() {
    this.end();
  }

  /** The newest run, which is aborted once it has ended. */
  get signal() {
    return this.#current.signal;
  }

  /** Begins a run and ends the one before. */
  start(): AbortSignal {
    this.end();
    this.#current = new AbortController();
    return this.signal;
  }

  /** Ends the run, as at a logout or when its page closes. */
  end() {
    this.#current.abort();
  }
}
