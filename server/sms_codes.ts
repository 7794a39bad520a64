import { randomInt } from 'node:crypto';

const lifetime = 5 * 60_000;
const tries = 5;

/**
 * The codes that people were sent and have yet to type. They don't outlive the server: whoever waits
 * for one then asks for another.
 */
export class SmsCodes {
  /** The latest come last. */
  readonly #codes = new Map<
    string,
    { code: string; expiresAt: number; triesLeft: number; sent: number }
  >();

  /** A new code for this phone number, unless it gets too many. The one before it is no longer good. */
  send(phoneNumber: string) {
    this.#forgetOld();
    const sent = (this.#codes.get(phoneNumber)?.sent ?? 0) + 1;
    if (sent > tries) return undefined;
    const code = String(randomInt(1e4)).padStart(4, '0');
    this.#codes.delete(phoneNumber);
    this.#codes.set(phoneNumber, {
      code,
      expiresAt: Date.now() + lifetime,
      triesLeft: tries,
      sent,
    });
    return code;
  }

  /** Whether the code is right, which it is only once. */
  redeem(phoneNumber: string, code: string) {
    this.#forgetOld();
    const sent = this.#codes.get(phoneNumber);
    if (!sent?.triesLeft) return false;
    sent.triesLeft -= 1;
    if (code !== sent.code) return false;
    this.#codes.delete(phoneNumber);
    return true;
  }

  #forgetOld() {
    for (const [phoneNumber, { expiresAt }] of this.#codes) {
      if (expiresAt > Date.now()) return;
      this.#codes.delete(phoneNumber);
    }
  }
}
