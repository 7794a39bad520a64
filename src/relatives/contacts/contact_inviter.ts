import type { Contact } from './jux_easy_contact_picker';

/** Somebody in the address book who can be invited. */
export class ContactInviter {
  readonly fullName: string;
  readonly firstLetter: string;
  /** Whether the user has ticked them. */
  isSelected = false;
  /** The name as it is typed in Latin letters. Only a search needs it. */
  pinyin: string | undefined;

  constructor(
    { fullName = '', firstLetter = '' }: Contact,
    /** Its digits alone. */
    readonly phoneNumber: string,
    /** The place in the address book. */
    readonly index: number,
  ) {
    this.fullName = fullName;
    this.firstLetter = firstLetter;
  }
}

/** Leaves out whoever has no Chinese mobile number. */
export const listInviters = (contacts: readonly Contact[]) =>
  contacts
    .map((contact, index) => new ContactInviter(contact, stripNumber(contact.phoneNumber), index))
    .filter(({ phoneNumber }) => phoneNumber.length === 11 && phoneNumber.startsWith('1'));

/** Takes out what people and phones write between the digits, and the country's code. */
function stripNumber(number = '') {
  return number
    .replace(/[\s\p{Cf}_()-]/gu, '')
    .replaceAll('+86', '')
    .replace(/^86/, '');
}
