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

test('a group of moments begins at midnight', () => {
  const getGroup = (hours: number) =>
    TimeUtils.getDateByTime(new Date(2021, 2, 10, hours).getTime());
  expect(getGroup(7)).toBe(getGroup(0));
  expect(getGroup(23)).toBe(getGroup(0));
  expect(getGroup(24)).toBe(getGroup(0) + 86_400_000);
});
