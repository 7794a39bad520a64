/*
 * Weighs what a freshly opened app has loaded; a total of exactly sizeLimit still passes.
 */
import { expect, test } from 'vitest';
import { sizeLimit, weighFirstScreen } from '../tools/first_screen.js';
import { openPhone } from './phone';

test('the app loads little before its first screen', async () => {
  const { app } = await openPhone();
  const { total } = await weighFirstScreen(app);
  expect(total).toBeLessThanOrEqual(sizeLimit);
});
