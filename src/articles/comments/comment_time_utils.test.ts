/*
 * Holds the clock at one moment and checks the wording of a comment's age around the limits where
 * it changes.
 */
import { expect, test, vi } from 'vitest';
import { CommentTimeUtils } from './comment_time_utils';

const minute = 60_000;
const day = 24 * 60 * minute;

test.each([
  [-1, ''],
  [minute - 1, '刚刚'],
  [minute, '1分钟前'],
  [4 * 60 * minute - 1, '3小时前'],
  [day, '03-04 08:09'],
  [365 * day - 1, '03-05 08:09'],
  [365 * day, '2020-03-05 08:09'],
])('%d ms after a comment its readers are told "%s"', (age, text) => {
  // Without a zone this reads as local time.
  const now = new Date('2021-03-05T08:09:10').getTime();
  vi.setSystemTime(now);
  expect(CommentTimeUtils.display(now - age)).toBe(text);
  vi.useRealTimers();
});
