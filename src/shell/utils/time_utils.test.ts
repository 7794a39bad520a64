import { expect, test } from 'vitest';
import { TimeUtils } from './time_utils';

test.each([
  [0, '0:01'],
  [5000, '0:05'],
  [65_000, '1:05'],
  [3_599_999, '59:59'],
  [3_725_000, '1:2:05'],
  [-5000, '-: negtive'],
])('a video of %s milliseconds is told as "%s"', (ms, text) => {
  expect(TimeUtils.duration2String(ms)).toBe(text);
});

test('moments are grouped by the days of UTC, also before 1970', () => {
  const getGroup = (hours: number) =>
    TimeUtils.getDateByTime(new Date(2021, 2, 10, hours).getTime());
  expect(getGroup(7)).toBe(getGroup(8) - 86_400_000);
  expect(getGroup(8)).toBe(getGroup(23));
  expect(TimeUtils.getDateByTime(-1)).toBe(-86_400_000);
});
