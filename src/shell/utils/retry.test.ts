/*
 * Checks with fake timers when `retry` calls the attempt again, what it gives back and which
 * errors end it early. Since the waits run on those timers, a test must advance them before it
 * awaits a result that follows a failure.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AggregatedException, retry } from './retry';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test('it tries again after the delay until it succeeds', async () => {
  const print = vi.spyOn(console, 'info').mockImplementation(() => {});
  const attempt = vi.fn<() => Promise<string>>().mockResolvedValue('done');
  attempt.mockRejectedValueOnce(new Error('a')).mockRejectedValueOnce(new Error('b'));
  const result = retry({ function: attempt, delayToRetry: 2000, message: 'finish' });

  // One millisecond before the delay ends there is still one call. The next 2,001 bring the clock
  // to 4,000, when the third call succeeds.
  await vi.advanceTimersByTimeAsync(1999);
  expect(attempt).toHaveBeenCalledTimes(1);
  await vi.advanceTimersByTimeAsync(2001);
  expect(await result).toBe('done');
  expect(print.mock.calls).toEqual([['finish:  retry - 1'], ['finish:  retry - 2']]);
});

test('when every attempt has failed, the failure carries them all', async () => {
  let count = 0;
  const attempt = () => Promise.reject(new Error(`${++count}`));
  // The handler is attached before the timers run, as the rejection would otherwise go unhandled.
  const failure = retry({ function: attempt, message: 'finish' }).catch((error) => error);
  // The failure comes after three waits, for the last attempt is followed by one too.
  await vi.runAllTimersAsync();

  const error = await failure;
  expect(error).toBeInstanceOf(AggregatedException);
  expect(error).toMatchObject({
    message: 'finish',
    numberOfExceptions: 3,
    lastException: new Error('3'),
  });
  expect(String(error)).toBe('Error: 1\\Error: 2\\Error: 3\\');
});

test('a programming fault and a count of 0 fail at once', async () => {
  const attempt = vi.fn().mockRejectedValue(new TypeError('fault'));
  await expect(retry({ function: attempt })).rejects.toThrow('fault');
  // With a count of 0 the loop is not entered, so the single call belongs to the line above.
  await expect(retry({ function: attempt, numberOfRetries: 0 })).rejects.toMatchObject({
    exceptions: [],
    lastException: undefined,
  });
  expect(attempt).toHaveBeenCalledOnce();
});
