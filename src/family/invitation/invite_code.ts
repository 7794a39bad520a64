import { clipboard } from '../../platform/clipboard';

interface HeldCode {
  /** Empty when there is no code. */
  readonly text: string;
  /** "scheme" for a link, "pasted", "none" before the first code and empty after it. */
  readonly source: string;
}

/** Tells a copied code from other texts. */
const prefix = 'TQL:';

/** The code of an invitation, from when it comes until the server or the user has answered it. */
export class InviteCode {
  /** Undefined until the clipboard is read for the first time. */
  #held: HeldCode | undefined;
  #lookedUp: HeldCode | undefined;
  /** The code that was last seen in the clipboard, if any. */
  #copied = '';

  get source() {
    return this.#held?.source ?? 'none';
  }

  /** Takes the code of a link in place of any other. */
  takeLink(text: string) {
    this.#held = { text, source: 'scheme' };
  }

  /** Gives the code to look up now. The clipboard is read the first time, and when told to. */
  async get(reCheckClipboard: boolean) {
    const held = this.#held && !reCheckClipboard ? this.#held : await this.#checkClipboard();
    const isNewLink = held.source === 'scheme' && held !== this.#lookedUp;
    this.#lookedUp = held;
    return { ...held, isNewLink };
  }

  /** Drops a code here and in the clipboard. What else has come or been copied since stays. */
  async clear(text: string) {
    if (text === this.#held?.text) this.#held = { text: '', source: '' };
    if (!text || (await clipboard.readText()) !== prefix + text) return;
    // Copied once more, it counts again, but not if it has only stayed there.
    this.#copied = await clipboard.writeText('').then(
      () => '',
      () => text,
    );
  }

  /**
   * Takes a newly copied code in place of any other, but for that of a link that nobody has looked up
   * before. Another text changes nothing: on the way to the login the user copies an SMS code, and is
   * still invited.
   */
  async #checkClipboard() {
    // The browser may ask the user first, and a login doesn't wait for the answer.
    this.#held ??= { text: '', source: 'none' };
    const lookedUp = this.#lookedUp;
    const copied = await clipboard.readText();
    const text = copied.startsWith(prefix) ? copied.slice(prefix.length) : '';
    const isNew = text !== '' && text !== this.#copied;
    this.#copied = text;
    if (isNew && (!this.#held.text || this.#held === lookedUp)) {
      this.#held = { text, source: 'pasted' };
    }
    return this.#held;
  }
}
