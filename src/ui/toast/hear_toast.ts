import { expect } from 'vitest';
import { page as screen } from 'vitest/browser';

const findToasts = () => screen.getByRole('alert').elements();

/**
 * Does something and waits until the user is told these words, though the last toast may have said
 * the same. It looks for them from the start: they are soon gone again, and a slow machine late.
 */
export async function hearToast(words: string, act: () => Promise<unknown>) {
  const earlier = findToasts();
  const getNew = () => findToasts().filter((toast) => !earlier.includes(toast));
  const told = expect.poll(() => getNew().map(({ textContent }) => textContent)).toContain(words);
  await Promise.all([told, act()]);
}
