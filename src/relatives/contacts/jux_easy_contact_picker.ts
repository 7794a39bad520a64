import { MethodChannel } from '../../platform/channels/method_channel';
import { record, text } from '../../toolkit/record';

/** Somebody in the phone's address book, with one of their numbers. */
export class Contact extends record({
  fullName: text('fullName'),
  phoneNumber: text('phoneNumber'), // as it was typed in
  firstLetter: text('firstLetter'), // "A" to "Z", or "#"
}) {}

const channel = new MethodChannel('plugins.flarn.io/jux_easy_contact_picker');

export const JuxEasyContactPicker = {
  /** All of the phone's address book by first letter, "#" at the end. Some phones tell nothing. */
  async selectContacts() {
    const contacts = await channel.invokeMethod('selectContactList');
    return contacts?.map((contact) => Contact.fromJson(contact));
  },
};
