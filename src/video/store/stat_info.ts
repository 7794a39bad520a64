/** What is counted of one playback. Times are milliseconds. */
export class StatInfo {
  /** When the loading has begun, in epoch milliseconds. */
  loadStartTime: number | undefined;
  duration: number | undefined;
  playTime = 0;
  listPlayTime = 0;
  /** How often it has played, loops included. */
  loop = 1;
  currentPos = 0;
  /** The kind of the last error, and its code. */
  result: string | undefined;
  code: string | undefined;
  /** Until when the play time is counted. There is none while it doesn't play. */
  #countedUntil: number | undefined;

  countPlayTime() {
    const now = Date.now();
    this.playTime += now - (this.#countedUntil ?? now);
    this.#countedUntil = now;
  }

  endPlayTime() {
    if (this.#countedUntil !== undefined) this.countPlayTime();
    this.#countedUntil = undefined;
  }
}
