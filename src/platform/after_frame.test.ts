/*
 * The frame callback is registered after afterFrame's own, yet still has to run before the promise
 * completes.
 */
import { expect, test } from 'vitest';
import { afterFrame } from './after_frame';

test('waits until all that belongs to the frame is done', async () => {
  const steps: string[] = [];
  const drawn = afterFrame().then(() => steps.push('after'));
  requestAnimationFrame(() => steps.push('frame'));
  await drawn;
  expect(steps).toEqual(['frame', 'after']);
});
