/** Work of which one run at a time serves all who ask for the same. */
export class SharedRuns<Key, Result> {
  readonly #runs = new Map<Key, Promise<Result>>();

  /** Gives the run that is under way for this key, or else starts one. */
  run(key: Key, work: () => Promise<Result>) {
    const run = this.#runs.get(key) ?? work().finally(() => this.#runs.delete(key));
    this.#runs.set(key, run);
    return run;
  }
}
