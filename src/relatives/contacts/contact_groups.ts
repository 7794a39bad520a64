import type { ContactInviter } from './contact_inviter';

/** Contacts by the letter above them, in the order of the list. */
export type ContactGroups = ReadonlyMap<string, readonly ContactInviter[]>;

/** Stands in place of a letter above those who may be the one to invite. */
export const recommended = ' ';

export const searchBarHeight = 68;
export const headerHeight = 24;
export const rowHeight = 72;

/** Those with the recommended name come first. */
export function groupContacts(contacts: readonly ContactInviter[], recommendedName?: string) {
  const groups = new Map<string, ContactInviter[]>([[recommended, []]]);
  for (const contact of contacts) {
    const { fullName, firstLetter } = contact;
    const letter = recommendedName && fullName === recommendedName ? recommended : firstLetter;
    const group = groups.get(letter);
    if (group) group.push(contact);
    else groups.set(letter, [contact]);
  }
  if (groups.get(recommended)?.length === 0) groups.delete(recommended);
  return groups;
}

/** How far down the group of a letter begins, or would begin if there were one. */
export function computerIndexPosition(groups: ContactGroups, letter: string) {
  let position = searchBarHeight;
  for (const [key, { length }] of groups) {
    if (getRank(key) >= getRank(letter)) break;
    position += headerHeight + length * rowHeight;
  }
  return position;
}

/**
 * The letter that is being scrolled through. There is none above the first group, nor exactly where
 * one begins: whoever has jumped there has chosen a letter already.
 */
export function computerCurLetter(groups: ContactGroups, offset: number) {
  const letters = [...groups.keys()];
  const last = letters.length - 1;
  const starts = letters.map((letter) => computerIndexPosition(groups, letter));
  return letters.find((_, index) => {
    const [start = 0, end = 0] = starts.slice(index);
    if (index === last) return last > 0 && offset >= start;
    return start < offset && offset < end;
  });
}

function getRank(letter: string) {
  if (letter === recommended) return 0;
  return letter === '#' ? 256 : letter.charCodeAt(0);
}
