import { clipboard } from '../../platform/clipboard';

/** Tells a copied code from other texts. */
const prefix = 'TQL:';

/** The code of an invitation, from when it comes until the server or the user has answered it. */
export class InviteCode {
  /** Undefined until the clipboard is read for the first time, empty when there is no code. */
  #text: string | undefined;
  #source = 'none';
  /** The code that was last taken from the clipboard, where it may still be. */
  #copied = '';

  /** "scheme" for a link, "pasted", "none" before the first code and empty after it. */
  get source() {
    return this.#source;
  }

  /** Takes the code of a link in place of any other. */
  takeLink(text: string) {
    this.#hold(text, 'scheme');
  }

  /** Gives the code to look up now. The clipboard is read the first time, and when told to. */
  async get(reCheckClipboard: boolean) {
    if (this.#text === undefined || reCheckClipboard) await this.#checkClipboard();
    return { text: this.#text, source: this.#source };
  }

  /** Drops a code here and in the clipboard. What else has come or been copied since stays. */
  async clear(text = this.#text) {
    if (text === this.#text) this.#hold('', '');
    if (!text || (await clipboard.readText()) !== prefix + text) return;
    // If it stays, it is only looked up once more.
    await clipboard.writeText('').catch(() => {});
  }

  /**
   * Takes a copied code in place of any other, but for that of a link that has come since. Another
   * text changes nothing: on the way to the login the user copies an SMS code, and is still invited.
   */
  async #checkClipboard() {
    // The browser may ask the user first, and a login doesn't wait for the answer.
    this.#text ??= '';
    const copied = await clipboard.readText();
    const text = copied.startsWith(prefix) ? copied.slice(prefix.length) : '';
    if (text && (text !== this.#copied || this.#source !== 'scheme')) {
      this.#copied = text;
      this.#hold(text, 'pasted');
    }
  }

  #hold(text: string, source: string) {
    this.#text = text;
    this.#source = source;
  }
}
