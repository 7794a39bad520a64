/*
 * Checks on a faked clock when SmsCodes accepts a code and when it refuses a phone number another
 * one.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { SmsCodes } from './sms_codes';

afterEach(() => vi.useRealTimers());

const phone = '13800000000';
const minutes = 60_000;

// The columns are the wait in milliseconds, the wrong guesses before the right code, and the
// answers to the right code in turn. Five guesses use up all tries, so even the right code then
// fails.
test.each([
  ['once', 0, 0, [true, false]],
  ['for some minutes', 6 * minutes, 0, [false]],
  ['after a slip', 0, 2, [true]],
  ['for a few guesses', 0, 5, [false]],
])('a code is good %s', (_, wait, wrong, answers) => {
  vi.useFakeTimers();
  const codes = new SmsCodes();
  const code = codes.send(phone);
  expect(code).toMatch(/^\d{4}$/);

  vi.advanceTimersByTime(wait);
  for (let i = 0; i < wrong; i += 1) expect(codes.redeem(phone, 'guess')).toBe(false);
  expect(answers.map(() => codes.redeem(phone, String(code)))).toEqual(answers);
});

test('who asks again and again has to wait', () => {
  vi.useFakeTimers();
  const codes = new SmsCodes();
  for (let i = 0; i < 5; i += 1) expect(codes.send(phone)).toBeDefined();
  expect(codes.send(phone)).toBeUndefined();
  // Six minutes outlast the five that an entry lives, and its count of sent codes goes with it.
  vi.advanceTimersByTime(6 * minutes);
  expect(codes.send(phone)).toBeDefined();
});
