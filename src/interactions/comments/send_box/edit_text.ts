/** A text, and what is selected in it. Without a selection both ends are the cursor. */
export interface EditedText {
  readonly text: string;
  readonly start: number;
  readonly end: number;
}

const characters = new Intl.Segmenter();

/** Puts something in place of the selection. */
export function insertText({ text, start, end }: EditedText, added: string): EditedText {
  const cursor = start + added.length;
  return { text: text.slice(0, start) + added + text.slice(end), start: cursor, end: cursor };
}

/** Deletes the selection, or else the character or the whole name before the cursor. */
export function deleteBack(value: EditedText): EditedText {
  const { text, start, end } = value;
  if (start < end) return insertText(value, '');
  const last = [...characters.segment(text.slice(0, start))].at(-1);
  if (!last) return value;
  return deleteRestOfName(text, insertText({ text, start: last.index, end }, ''));
}

/** After the end of a name in brackets all of it goes, also one that is no emoji. */
export function deleteRestOfName(lastText: string, value: EditedText): EditedText {
  const { text, start } = value;
  const before = text.slice(0, start);
  if (lastText !== `${before}]${text.slice(start)}`) return value;
  const nameStart = before.lastIndexOf('[');
  if (nameStart < 0 || before.includes(']', nameStart)) return value;
  return insertText({ text, start: nameStart, end: start }, '');
}
