/*
 * Checks the texts and the calendar arithmetic of `DateUtil` with tables of cases. Times are built
 * from strings without a zone, which count as local, so most cases hold in whatever zone the tests
 * run.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { type DateFormat, DateUtil } from './date_util';

afterEach(() => void vi.useRealTimers());

// Names depend on the month as well as the distance: on March 1 the day before is told as 2月28日.
// Tomorrow gives the index -1, which finds no name and falls back to the date.
test.each([
  ['2021-03-05', '2021-03-05', '今天'],
  ['2021-03-05', '2021-03-04', '昨天'],
  ['2021-03-05', '2021-03-03', '前天'],
  ['2021-03-05', '2021-03-02', '3月2日'],
  ['2021-03-05', '2021-03-06', '3月6日'],
  ['2021-03-05', '2021-02-05', '2月5日'],
  ['2021-03-05', '2020-03-05', '2020年3月5日'],
  ['2021-03-01', '2021-02-28', '2月28日'],
])('on %s a moment of %s has the date %s', (today, day, text) => {
  // It is half past midnight, so 23:30 of the day before is one hour ago and must still be called
  // yesterday.
  vi.useFakeTimers({ now: new Date(`${today}T00:30`) });
  expect(DateUtil.formatMomentTime(new Date(`${day}T23:30`).getTime() + 0.5)).toBe(text);
});

// The Chinese text is cut after its signs are put in, so its positions differ: minutes end at 16
// in the plain text but at 18 in the Chinese one.
test.each<[DateFormat, string]>([
  ['NORMAL', '2021-03-05 08:09:10'],
  ['YEAR_MONTH_DAY_HOUR_MINUTE', '2021-03-05 08:09'],
  ['YEAR_MONTH_DAY', '2021-03-05'],
  ['YEAR_MONTH', '2021-03'],
  ['MONTH_DAY', '03-05'],
  ['MONTH_DAY_HOUR_MINUTE', '03-05 08:09'],
  ['HOUR_MINUTE_SECOND', '08:09:10'],
  ['HOUR_MINUTE', '08:09'],
  ['ZH_DEFAULT', '2021年03月05日 08时09分10秒123毫秒'],
  ['ZH_NORMAL', '2021年03月05日 08时09分10秒'],
  ['ZH_YEAR_MONTH_DAY_HOUR_MINUTE', '2021年03月05日 08时09分'],
  ['ZH_YEAR_MONTH_DAY', '2021年03月05日'],
  ['ZH_YEAR_MONTH', '2021年03月'],
  ['ZH_MONTH_DAY', '03月05日'],
  ['ZH_MONTH_DAY_HOUR_MINUTE', '03月05日 08时09分'],
  ['ZH_HOUR_MINUTE_SECOND', '08时09分10秒'],
  ['ZH_HOUR_MINUTE', '08时09分'],
])('%s gives %s', (format, text) => {
  const time = new Date('2021-03-05T08:09:10.123').getTime();
  expect(DateUtil.getDateStrByMs(time, { format })).toBe(text);
});

test('a time can be told in UTC, and no time has no text', () => {
  // The expected 08:00 needs a test run in a zone eight hours ahead of UTC.
  expect(DateUtil.getDateStrByMs(0)).toBe('1970-01-01 08:00:00');
  // The UTC text keeps the "Z" of its ISO form, which therefore stands before the last sign.
  expect(DateUtil.getDateStrByMs(0, { isUtc: true, format: 'ZH_DEFAULT' })).toBe(
    '1970年01月01日 00时00分00秒000Z毫秒',
  );
  expect(DateUtil.getDateStrByMs(undefined)).toBeUndefined();
});

test.each([
  ['2020-12-31', '2021-01-01', true],
  ['2020-12-30', '2021-01-01', false],
  ['2021-02-28', '2021-03-01', true],
  ['2020-02-28', '2020-03-01', false],
  ['2021-03-01', '2021-03-01', false],
  ['2020-03-04', '2021-03-05', false],
])('whether %s is the day before %s: %s', (day, reference, isYesterday) => {
  // These moments are up to 47 hours apart for neighbouring days, so a check for less than 24
  // hours would fail.
  const times = [new Date(`${day}T00:30`), new Date(`${reference}T23:30`)] as const;
  expect(DateUtil.isYesterday(...times)).toBe(isYesterday);
});

// In 2020, March 1 is 31 + 29 + 1 = 61. The late hour must not count as part of another day.
test.each([
  ['2020-03-01', 61],
  ['2021-03-01', 60],
  ['2020-12-31', 366],
  ['2021-01-01', 1],
])('%s is day %i of its year', (day, number) => {
  expect(DateUtil.getDayOfYear(new Date(`${day}T23:30`))).toBe(number);
});

test.each([
  [2000, true],
  [2024, true],
  [1900, false],
  [2021, false],
])('whether %i is a leap year: %s', (year, isLeapYear) => {
  expect(DateUtil.isLeapYearByYear(year)).toBe(isLeapYear);
});
