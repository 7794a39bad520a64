import { clipboard } from '../../platform/clipboard';
import { preferences } from '../../platform/preferences';

/** Tells a copied code from other texts. */
const prefix = 'TQL:';

/** A link comes first: the user has just tapped it, while a copied code may be an old one. */
const sources = ['scheme', 'pasted'] as const;

const getKey = (source: (typeof sources)[number]) => `invite_code_${source}`;

/**
 * The codes of invitations, the newest of a link and the newest copied one. They belong to the phone:
 * each stays, also after a logout or a restart, until it is cleared.
 */
export class InviteCodes {
  #hasReadClipboard = false;
  /** Cleared, but perhaps still in the clipboard. */
  #cleared: string | undefined;

  /** The code whose turn it is, if any. */
  get current() {
    for (const source of sources) {
      const text = preferences.getString(getKey(source));
      if (text) return { text, source };
    }
    return undefined;
  }

  /** Where it comes from. "none" before the first code, and empty after it. */
  get source() {
    return this.current?.source ?? (this.#cleared === undefined ? 'none' : '');
  }

  has(text: string) {
    return sources.some((source) => preferences.getString(getKey(source)) === text);
  }

  takeLink(text: string) {
    preferences.set(getKey('scheme'), text);
  }

  /** Gives the code to look up now. The clipboard is read once it is needed, and when told to. */
  async get(reCheckClipboard: boolean) {
    if (reCheckClipboard || !(this.current || this.#hasReadClipboard)) await this.#readClipboard();
    return this.current;
  }

  /** Drops a code here and in the clipboard. What else has been copied since stays. */
  async clear(text: string) {
    for (const source of sources) {
      if (preferences.getString(getKey(source)) === text) preferences.remove(getKey(source));
    }
    this.#cleared = text;
    try {
      if ((await clipboard.readText()) === prefix + text) await clipboard.writeText('');
      // Copied once more, it counts again, but not if it has only stayed there.
      this.#cleared = '';
    } catch (error) {
      console.info(error);
    }
  }

  /** Another text changes nothing: on the way to the login the user copies an SMS code. */
  async #readClipboard(): Promise<void> {
    // The browser may ask the user first, and a login doesn't wait for the answer.
    this.#hasReadClipboard = true;
    const cleared = this.#cleared;
    const copied = await clipboard.readText();
    // It may have been read before the clipboard was cleared, and answered after that.
    if (cleared !== this.#cleared) return this.#readClipboard();
    const text = copied.startsWith(prefix) ? copied.slice(prefix.length) : '';
    if (text && text !== this.#cleared) preferences.set(getKey('pasted'), text);
  }
}
