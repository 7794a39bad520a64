import { number, record } from '../../toolkit/record';

class Answer extends record({ timestamp: number('timestamp') }) {}

const twelveHours = 43_200_000;

/** The server's time in whole seconds, as its last answer told it. */
class ServerTime {
  #timestamp = 0;
  #updatedAt = 0;

  /** Takes the time from the body of an answer, which must be a JSON object or nothing. */
  update(body: unknown) {
    if (body === null) return;
    const { timestamp = 0 } = Answer.fromJson(body);
    if (timestamp <= 0) return;
    if (!Number.isInteger(timestamp)) throw new TypeError("The server's time is no whole number");
    this.#timestamp = timestamp;
    this.#updatedAt = Date.now();
  }

  /** The time as it was told, unless that is twelve hours ago: then the phone's own. */
  get now() {
    const isFresh = this.#timestamp > 0 && Date.now() - this.#updatedAt < twelveHours;
    return isFresh ? this.#timestamp : Math.trunc(Date.now() / 1000);
  }
}

export const serverTime = new ServerTime();
