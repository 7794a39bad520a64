import './app.css';
import { afterEach, beforeAll, beforeEach } from 'vitest';
import { collectErrors, takeErrors } from './platform/test_errors';

collectErrors();

/** Kept from fake timers. */
const { setTimeout } = window;
const nextTurn = () => new Promise((resolve) => setTimeout(resolve));

beforeAll(async () => {
  const root = await navigator.storage.getDirectory();
  for await (const name of root.keys()) await root.removeEntry(name, { recursive: true });
});

beforeEach(() => localStorage.clear());

afterEach(async () => {
  // A rejection that nobody handles is told only some turns later.
  await nextTurn();
  await nextTurn();
  const errors = takeErrors();
  if (errors.length > 0) throw errors[0] ?? new Error('Rejected without a reason');
});
