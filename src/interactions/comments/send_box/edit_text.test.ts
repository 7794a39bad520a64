/*
 * Checks the pure text edits behind the box, with texts whose bars mark the cursor or selection.
 */
import { expect, test } from 'vitest';
import { deleteBack, type EditedText, insertText } from './edit_text';

/** Marks the selection with bars. */
const read = (marked: string): EditedText => {
  // `a|b|c` selects `b`; `a|b` has no third part, so it is a cursor at 1.
  const [before = '', selected = '', after] = marked.split('|');
  const isCursor = after === undefined;
  return {
    text: marked.replaceAll('|', ''),
    start: before.length,
    end: before.length + (isCursor ? 0 : selected.length),
  };
};

test.each([
  ['a|b', 'a[汗]|b'],
  ['a|b|c', 'a[汗]|c'],
])('a name takes the place of what is selected: %s', (from, to) => {
  expect(insertText(read(from), '[汗]')).toEqual(read(to));
});

// In `[a]b]` only the last bracket goes, because the name that `[` opens has ended before it.
test.each([
  ['abc|', 'ab|'],
  ['|abc', '|abc'],
  ['a|b|c', 'a|c'],
  ['a👍🏽|b', 'a|b'],
  ['abc[点赞]|', 'abc|'],
  ['x[foo]|y', 'x|y'],
  ['a]|', 'a|'],
  ['[a]b]|', '[a]b|'],
])('the delete key takes a whole character or name: %s', (from, to) => {
  expect(deleteBack(read(from))).toEqual(read(to));
});
