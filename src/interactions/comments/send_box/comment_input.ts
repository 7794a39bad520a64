import { ChangeNotifier } from '../../../platform/change_notifier';
import { CommentEmojiService } from '../../emojis/comment_emoji_service';
import { deleteBack, deleteRestOfName, type EditedText, insertText } from './edit_text';

/**
 * The text of a field that shows emojis as pictures. The user types into an element of the page, which
 * stays as the browser leaves it wherever that is right: keyboards lose their place in a text that is
 * drawn anew. What an input method is at work on is never touched.
 */
export class CommentInput extends ChangeNotifier<void> {
  #element: HTMLElement = document.createElement('div');
  #value: EditedText;
  #isComposing = false;

  constructor(text = '') {
    super();
    this.#value = { text, start: text.length, end: text.length };
  }

  /** The whole text, also what an input method is still at work on. */
  get text() {
    return this.#read().text;
  }

  /** Lets the user type there until the returned function is called. */
  readonly attach = (element: HTMLElement) => {
    this.#element = element;
    this.#show(this.#value);
    const page = new AbortController();
    const listen = <Name extends keyof HTMLElementEventMap>(
      name: Name,
      listener: (event: HTMLElementEventMap[Name]) => void,
    ) => element.addEventListener(name, listener, page);

    listen('compositionstart', () => {
      this.#isComposing = true;
    });
    listen('compositionend', () => {
      this.#isComposing = false;
      this.#follow();
    });
    listen('input', () => this.#follow());
    listen('beforeinput', (event) => {
      if (event.inputType !== 'insertParagraph' && event.inputType !== 'insertLineBreak') return;
      event.preventDefault();
      this.insertText('\n');
    });
    // The browser would leave out the pictures.
    for (const name of ['copy', 'cut'] as const) {
      listen(name, (event) => {
        const { text, start, end } = this.#read();
        event.preventDefault();
        event.clipboardData?.setData('text/plain', text.slice(start, end));
        if (name === 'cut') this.insertText('');
      });
    }
    listen('paste', (event) => {
      event.preventDefault();
      this.insertText(event.clipboardData?.getData('text/plain').replaceAll('\r\n', '\n') ?? '');
    });
    listen('focus', () => this.#select());
    document.addEventListener(
      'selectionchange',
      () => {
        // The text comes with the next input.
        if (!this.#isComposing) this.#value = { ...this.#read(), text: this.#value.text };
      },
      page,
    );
    return () => page.abort();
  };

  focus() {
    this.#element.focus();
  }

  blur() {
    this.#element.blur();
  }

  /** Puts a text in place of the selection, also while the user types nowhere. */
  insertText(text: string) {
    this.#show(insertText(this.#read(), text));
  }

  deleteBack() {
    this.#show(deleteBack(this.#read()));
  }

  /** After the user has changed the text. */
  #follow() {
    if (!this.#isComposing) {
      const typed = this.#read();
      const value = deleteRestOfName(this.#value.text, typed);
      const emojis = CommentEmojiService.split(value.text).filter(CommentEmojiService.getUrl);
      const isShown =
        value === typed && emojis.length === this.#element.querySelectorAll('img').length;
      if (!isShown) return this.#show(value);
      this.#value = value;
    }
    this.notify();
  }

  /** What the element holds. While the user is elsewhere, the last selection stays. */
  #read(): EditedText {
    const element = this.#element;
    const { lastChild } = element;
    // The browser, too, ends a text with a break that shows nothing.
    const text = getText(element).slice(0, lastChild?.nodeName === 'BR' ? -1 : undefined);
    const selection = getSelection();
    const isElsewhere = document.activeElement !== element || !selection?.rangeCount;
    if (isElsewhere) return { ...this.#value, text };
    const range = selection.getRangeAt(0);
    const measure = (node: Node, offset: number) => {
      const before = new Range();
      before.setStart(element, 0);
      before.setEnd(node, offset);
      return Math.min(getText(before.cloneContents()).length, text.length);
    };
    return {
      text,
      start: measure(range.startContainer, range.startOffset),
      end: measure(range.endContainer, range.endOffset),
    };
  }

  #show(value: EditedText) {
    const element = this.#element;
    this.#value = value;
    const pieces = CommentEmojiService.split(value.text).filter(Boolean);
    // Without the break there is no place for the cursor in an empty last line.
    element.replaceChildren(...pieces.map(createNode), document.createElement('br'));
    if (document.activeElement === element) this.#select();
    if (value.end === value.text.length) element.scrollTop = element.scrollHeight;
    this.notify();
  }

  #select() {
    const { start, end } = this.#value;
    const element = this.#element;
    getSelection()?.setBaseAndExtent(...findPlace(element, start), ...findPlace(element, end));
  }
}

function createNode(piece: string) {
  const url = CommentEmojiService.getUrl(piece);
  return url ? Object.assign(new Image(), { src: url, alt: piece }) : piece;
}

function getText(node: Node): string {
  if (node instanceof Text) return node.data;
  if (node instanceof HTMLImageElement) return node.alt;
  if (node.nodeName === 'BR') return '\n';
  return Array.from(node.childNodes, getText).join('');
}

/** Where in an element a place in its text is. */
function findPlace(element: HTMLElement, place: number): [node: Node, offset: number] {
  let rest = place;
  for (const [index, node] of element.childNodes.entries()) {
    const { length } = getText(node);
    if (node instanceof Text && rest <= length) return [node, rest];
    if (rest < length) return [element, index];
    rest -= length;
  }
  return [element, element.childNodes.length];
}
