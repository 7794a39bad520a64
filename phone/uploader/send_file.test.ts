/*
 * Checks with fake timers when `keepTrying` starts its attempts and when it gives up. The pause
 * runs alongside the attempt, so one that takes 3000 ms is followed by the next at once.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { keepTrying } from './send_file';
import { UploadFailure, usualPatience } from './upload_calls';

beforeEach(() => {
  vi.useFakeTimers();
  return () => vi.useRealTimers();
});

test.each([
  ['three times within ten seconds', 0, [0, 3000, 6000]],
  ['as often again once it has come further', 2, [0, 3000, 6000, 9000]],
])('a file without an answer is tried %s', async (_, luckyTry, expected) => {
  const start = Date.now();
  const times: number[] = [];
  const result = keepTrying(async (onProgress) => {
    times.push(Date.now() - start);
    // Progress in the second try clears the first failure, so it takes the tries at 3000, 6000 and
    // 9000 to fail three times in a row.
    if (times.length === luckyTry) onProgress();
    await new Promise((resolve) => setTimeout(resolve, usualPatience));
    throw new Error('No answer');
  }, new AbortController().signal);
  // The rejection needs its handler before the timers run, or it would count as unhandled.
  await Promise.all([expect(result).rejects.toThrow('No answer'), vi.runAllTimersAsync()]);
  expect(times).toEqual(expected);
});

test('a refused file is tried once', async () => {
  const refused = vi.fn(async () => {
    throw new UploadFailure(410, '');
  });
  await expect(keepTrying(refused, new AbortController().signal)).rejects.toThrow(UploadFailure);
  expect(refused).toHaveBeenCalledTimes(1);
  vi.useRealTimers();
});
