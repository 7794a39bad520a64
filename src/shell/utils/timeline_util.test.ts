import { expect, test } from 'vitest';
import { TimelineUtil } from './timeline_util';

const now = new Date(2021, 2, 10, 12).getTime();
const at = (time: string) => Date.parse(time.replace(' ', 'T'));
const [minute, hour, day] = [60_000, 3_600_000, 86_400_000];

test.each<[number, string, Parameters<typeof TimelineUtil.format>[1]?]>([
  [now - 5000, '刚刚'],
  [now - 30_000, '1分钟前'],
  [now - 119_000, '1分钟前'],
  [now - 2.5 * minute, '3分钟前'],
  [now - 59.7 * minute, '60分钟前'],
  [now - 12 * hour, '12小时前'],
  [at('2021-03-09 20:00'), '昨天'],
  [at('2021-03-09 20:00'), '昨天 20:00', { dayFormat: 'Full' }],
  [at('2021-03-08 18:00'), '2天前'],
  [at('2021-03-08 18:00'), '03-08', { locale: 'zh_normal' }],
  [at('2021-03-05 09:00'), '03-05'],
  [at('2021-03-05 09:00'), '03-05 09:00', { dayFormat: 'Full' }],
  [at('2021-03-05 09:00'), '5天前', { dayFormat: 'Simple' }],
  [at('2020-12-31 10:00'), '2020-12-31'],
  [at('2020-12-31 10:00'), '69天前', { dayFormat: 'Simple' }],
  [now + 5000, '1分钟后'],
  [now + 3 * day, '3天后'],
  [now - 30_000, 'a minute ago', { locale: 'en' }],
  [now - 3 * hour, '3 hours ago', { locale: 'en' }],
  [now - 3 * hour, '3小时前', { locale: 'fr' }],
  [now - 5000, '刚刚来过', { locale: 'invite_zh' }],
  [at('2021-03-09 20:00'), '昨天来过', { locale: 'invite_zh' }],
])('%s is told as "%s"', (time, text, options) => {
  expect(TimelineUtil.format(time, { locTimeMillis: now, ...options })).toBe(text);
});

test.each([
  [11 * hour, '今天来过'],
  [13 * hour, '1天前来过'],
  [29.4 * day, '29天前来过'],
  [45 * day, '2月前来过'],
  [364 * day, '12月前来过'],
  [400 * day, '1年前来过'],
  [540 * day, '2年前来过'],
  [-3 * day, '3天后来过'],
])('a visit %s milliseconds ago is told as "%s"', (elapsed, text) => {
  const options = { locTimeMillis: now, locale: 'invite_zh' };
  expect(TimelineUtil.inviteFormat(now - elapsed, options)).toBe(text);
});
