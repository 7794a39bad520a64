/*
 * Turns and dims the screen by calls from the app, then moves the app away and back to see which
 * look the phone shows.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { Messenger } from '../../src/platform/channels/messenger';
import { createPorts } from '../../src/platform/test_host';
import { Phone } from '../phone';

test('the app can turn and darken the screen, for as long as it is in front', async () => {
  const phone = new Phone();
  const app = new Messenger();
  const [appPort, phonePort] = createPorts();
  app.connect(appPort);
  phone.app.connect(phonePort);
  const look = { isTurned: true, brightness: 0.2 };
  const usualLook = { isTurned: false, brightness: 1 };

  // The page is as narrow as a real phone.
  expect(await app.call('host', 'turnScreen', { to: 'landscape' })).toBe(false);
  // Above both limits in Display.turn, 500 pixels of width and 480 of height, so turning is now
  // possible.
  await page.viewport(1280, 900);
  expect(await app.call('host', 'turnScreen', { to: 'landscape' })).toBe(true);
  await app.call('host', 'setBrightness', { percent: 0.2 });
  expect(await app.call('host', 'getBrightness')).toBe(0.2);
  expect(phone.display.look).toEqual(look);
  // Leaving only hides the app's look, which returns with the app. Ending the app resets it, so
  // the next start is upright and bright.
  phone.launcher.goHome();
  expect(phone.display.look).toEqual(usualLook);
  phone.launcher.resume();
  expect(phone.display.look).toEqual(look);
  phone.launcher.end();
  phone.launcher.resume();
  expect(phone.display.look).toEqual(usualLook);
});
