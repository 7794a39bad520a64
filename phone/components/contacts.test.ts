/*
 * Loads the contacts as the app would, through a bare Messenger, while the phone's settings change
 * between calls.
 */
import { expect, test } from 'vitest';
import { Messenger } from '../../src/platform/channels/messenger';
import type { PhoneContact } from '../../src/platform/host_api/host_api';
import { createPorts } from '../../src/platform/test_host';
import { Phone } from '../phone';

test('the app gets as many contacts as there are, by their letters, if it may', async () => {
  const phone = new Phone();
  const app = new Messenger();
  const [appPort, phonePort] = createPorts();
  app.connect(appPort);
  phone.app.connect(phonePort);
  const load = () => app.call('plugins.flarn.io/jux_easy_contact_picker', 'selectContactList');
  await expect(load()).rejects.toThrow('may not read');

  phone.settings.change({ contacts: 'granted' });
  for (const contactCount of [0, 50, 5000]) {
    phone.settings.change({ contactCount });
    const letters = ((await load()) as PhoneContact[]).map(({ firstLetter }) => firstLetter);
    expect(letters).toHaveLength(contactCount);
    // "#" sorts before letters but belongs at the end of the list. Taking the first sorted one off
    // and appending it gives the expected order; with no contacts there is nothing to compare.
    const [number, ...sorted] = letters.toSorted();
    if (number) expect(letters).toEqual([...sorted, '#']);
  }
});
