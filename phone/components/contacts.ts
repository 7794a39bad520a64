/*
 * Answers the app's request for contacts from a generated address book, checking the permission at
 * each call.
 */
import type { PhoneContact } from '../../src/platform/host_api/host_api';
import { createAddressBook } from '../address_book';
import type { App } from '../app';
import type { Settings } from '../settings';

/** Tells the app whom the phone's owner knows, if they allow it. */
export function serveContacts(app: App, settings: Settings) {
  let contacts: PhoneContact[] = [];
  app.serve('plugins.flarn.io/jux_easy_contact_picker', {
    selectContactList: () => {
      const { contacts: permission, contactCount } = settings.values;
      if (permission !== 'granted') throw new Error('The app may not read the contacts');
      // The book is kept while the count stays the same, so repeated calls give the same people.
      if (contacts.length !== contactCount) contacts = createAddressBook(contactCount);
      return contacts;
    },
  });
}
