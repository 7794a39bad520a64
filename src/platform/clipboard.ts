/** How long after the page itself the keyboard is there at the latest, in milliseconds. */
const focusDelay = 100;

/** What the user has copied. A page may only see it while it has the keyboard. */
export const clipboard = {
  /** The copied text. It is empty too where the page may not read it. */
  async readText() {
    // A page that has just come to the front gets the keyboard a moment later.
    if (!document.hasFocus()) await new Promise((resolve) => setTimeout(resolve, focusDelay));
    try {
      return await navigator.clipboard.readText();
    } catch {
      return '';
    }
  },

  async writeText(text: string) {
    await navigator.clipboard.writeText(text);
  },
};
