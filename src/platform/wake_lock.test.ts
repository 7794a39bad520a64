/*
 * Checks that one lock is held from the first user to the last, with a set of fake locks in place
 * of the browser's.
 */
import { expect, test, vi } from 'vitest';
import { wakeLock } from './wake_lock';

test('the screen stays on until the last user is done, also after the page was hidden', async () => {
  const locks = new Set<object>();
  // Chromium refuses them while nobody sees its window.
  vi.spyOn(navigator.wakeLock, 'request').mockImplementation(async () => {
    const lock = { release: async () => void locks.delete(lock) } as WakeLockSentinel;
    locks.add(lock);
    return lock;
  });
  const comeBack = () => document.dispatchEvent(new Event('visibilitychange'));

  wakeLock.enable('backup');
  wakeLock.enable('scan');
  wakeLock.enable('scan');
  wakeLock.disable('backup');
  await expect.poll(() => locks.size).toBe(1);

  // Emptying the set plays the browser's part when the page is hidden. The event then has to bring
  // a new lock, as "scan" still needs one.
  locks.clear();
  comeBack();
  await expect.poll(() => locks.size).toBe(1);

  wakeLock.disable('scan');
  await expect.poll(() => locks.size).toBe(0);
  comeBack();
  expect(locks.size).toBe(0);
});
