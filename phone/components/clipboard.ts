/** How long after the page itself the keyboard is there at the latest, in milliseconds. */
const focusDelay = 100;

/** What was copied last on this phone. */
let ownText = '';

/** The phone's clipboard, which is the computer's where the browser lets the page have that. */
export const clipboard = {
  async read() {
    // A page that has just come to the front gets the keyboard a moment later, and can't read without.
    if (!document.hasFocus()) await new Promise((resolve) => setTimeout(resolve, focusDelay));
    try {
      return await navigator.clipboard.readText();
    } catch {
      return ownText;
    }
  },

  async write(text: string) {
    ownText = text;
    try {
      await navigator.clipboard.writeText(text);
    } catch (error) {
      console.info(error);
    }
  },
};
