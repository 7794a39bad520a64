import './app.css';
import { afterEach, beforeEach } from 'vitest';
import { collectErrors, takeErrors } from './platform/test_errors';

collectErrors();

/** Kept from fake timers. */
const { setTimeout } = window;
const nextTurn = () => new Promise((resolve) => setTimeout(resolve));

beforeEach(() => localStorage.clear());

afterEach(async () => {
  // A rejection that nobody handles is told only some turns later.
  await nextTurn();
  await nextTurn();
  const errors = takeErrors();
  if (errors.length > 0) throw errors[0] ?? new Error('Rejected without a reason');
});
