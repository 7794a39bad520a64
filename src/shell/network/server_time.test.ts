/*
 * Checks with a faked clock how long serverTime trusts the last time it was told.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { serverTime } from './server_time';

afterEach(() => vi.useRealTimers());

test('the server tells the time for twelve hours, then the phone does', () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  const start = 1_600_000_000_000;
  const timeAfter = (hours: number) => {
    vi.setSystemTime(start + hours * 3_600_000 + 999);
    return serverTime.now;
  };
  expect(timeAfter(0)).toBe(1_600_000_000);

  serverTime.update({ timestamp: 42 });
  for (const body of [null, {}, { timestamp: 0 }, { timestamp: -1.5 }]) serverTime.update(body);
  // Useless bodies leave 42 in place. At exactly twelve hours the phone's clock takes over:
  // 1,600,000,000 + 43,200 seconds, the 999 milliseconds cut off.
  expect([-1, 0, 11.9, 12].map(timeAfter)).toEqual([42, 42, 42, 1_600_043_200]);
});
