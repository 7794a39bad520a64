/*
 * Checks which phone numbers count as mobile ones, and how contacts are grouped and found by
 * scroll offset.
 */
import { expect, test } from 'vitest';
import { computerCurLetter, computerIndexPosition, groupContacts } from './contact_groups';
import { listInviters } from './contact_inviter';
import { Contact } from './jux_easy_contact_picker';

const read = (...rows: [firstLetter: string, fullName: string][]) =>
  listInviters(
    rows.map(([firstLetter, fullName]) =>
      Contact.of({ firstLetter, fullName, phoneNumber: '13800000000' }),
    ),
  );

// "+1 380 000 0000" has eleven digits too, but its plus stays and rules it out. An 86 goes only
// from the front, so "13800000086" keeps its end.
test.each([
  ['+86 (138) 0000-0001', '13800000001'],
  ['86138_0000_0001', '13800000001'],
  ['138\u00a00000\u202f0001', '13800000001'],
  ['\u202d138 0000 0001\u202c', '13800000001'],
  ['13800000086', '13800000086'],
  ['(010) 8888-6666', undefined],
  ['+1 380 000 0000', undefined],
  [undefined, undefined],
])('the number "%s" is %s', (phoneNumber, expected) => {
  const [inviter] = listInviters([Contact.of({ phoneNumber })]);
  expect(inviter?.phoneNumber).toBe(expected);
});

test('whoever has exactly the wanted name comes first, and all letters have their places', () => {
  const contacts = read(
    ...(['安文', '安思', '安雨'].map((name) => ['A', name]) as ['A', string][]),
    ['C', '奶奶'],
    ['N', '奶奶'],
    ['N', '奶奶2'],
  );
  const groups = groupContacts(contacts, '奶奶');
  expect([...groups.keys()]).toEqual([' ', 'A', 'N']);
  const getPosition = (letter: string) => computerIndexPosition(groups, letter);
  // Both contacts named 奶奶 move to the first group, so "A" begins at 68 + 24 + 2 × 72 = 236. "B"
  // has no group and gets the place of "N", 236 + 24 + 3 × 72 = 476.
  expect([' ', 'A', 'B', 'N', '#'].map(getPosition)).toEqual([68, 236, 476, 476, 572]);
  const letters = [68, 69, 236, 300, 476, 477].map((offset) => computerCurLetter(groups, offset));
  expect(letters).toEqual([undefined, ' ', undefined, 'A', 'N', 'N']);
  expect(computerCurLetter(groupContacts(contacts.slice(0, 3)), 100)).toBeUndefined();
});
