/*
 * Calls the web view from an app messenger joined to a phone, and watches which page is on top of
 * the phone's screen.
 */
import { expect, test } from 'vitest';
import { Messenger } from '../../src/platform/channels/messenger';
import { createPorts } from '../../src/platform/test_host';
import { Phone } from '../phone';

test('a double tap opens a web page once, and a later tap opens it again', async () => {
  const phone = new Phone();
  const app = new Messenger();
  const [appPort, phonePort] = createPorts();
  app.connect(appPort);
  phone.app.connect(phonePort);
  const { screen } = phone;
  const open = () => app.call('jux_tivra_plugin', 'openWebViewWithURL', { url: '/help' });

  const home = screen.top;
  // Both calls go out before either is answered, as in a double tap.
  await Promise.all([open(), open()]);
  const page = screen.top;
  expect(page).not.toBe(home);
  page?.close();
  // One close leads back home, so the two calls have opened a single page.
  expect(screen.top).toBe(home);
  await open();
  expect(screen.top).not.toBe(home);
});
