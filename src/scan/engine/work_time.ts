/** The most that one step counts, in milliseconds. An iPhone may stop the app for hours in the middle of it. */
const maxStepTime = 10_000;

/** Measures how long a scan has worked, in milliseconds. */
export class WorkTime {
  #sum = 0;
  #last = Date.now();

  /** To be called after each step. Gives the time since the beginning. */
  measure() {
    const now = Date.now();
    this.#sum += Math.min(now - this.#last, maxStepTime);
    this.#last = now;
    return this.#sum;
  }
}
