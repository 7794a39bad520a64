import { type DateFormat, DateUtil } from './date_util';

/** A count of days, the date, or the date with the time. */
type DayFormat = 'Simple' | 'Common' | 'Full';

interface TimelineOptions {
  /** The time to tell it at, now unless told otherwise. */
  locTimeMillis?: number;
  locale?: string;
  dayFormat?: DayFormat;
}

const chinese = {
  suffixAgo: '前',
  suffixAfter: '后',
  lessThanTenSecond: '刚刚',
  customYesterday: '昨天',
  /** Tells two days as a count also where others are told as dates. */
  keepTwoDays: true,
  oneMinute: '1分钟',
  minutes: '分钟',
  hours: '小时',
  oneDay: '1天',
  days: '天',
  months: '月',
  years: '年',
};

const english: typeof chinese = {
  suffixAgo: ' ago',
  suffixAfter: ' after',
  lessThanTenSecond: 'just now',
  customYesterday: 'Yesterday',
  keepTwoDays: true,
  oneMinute: 'a minute',
  minutes: ' minutes',
  hours: ' hours',
  oneDay: 'a day',
  days: ' days',
  months: ' months',
  years: ' years',
};

/** The words by locale. Any other locale gets the Chinese ones. */
const timelineInfoMap = new Map([
  ['zh', chinese],
  ['en', english],
  ['zh_normal', { ...chinese, keepTwoDays: false }],
  ['en_normal', { ...english, keepTwoDays: false }],
  [
    'invite_zh',
    {
      ...chinese,
      suffixAgo: '前来过',
      suffixAfter: '后来过',
      lessThanTenSecond: '刚刚来过',
      customYesterday: '昨天来过',
      keepTwoDays: false,
    },
  ],
]);

const minute = 60_000;
const hour = 60 * minute;
const day = 24 * hour;

/** How long ago something was, or in how long it will be. */
function format(timeMillis: number, options: TimelineOptions = {}) {
  const { now, info, elapsed, suffix, dayFormat } = prepare(timeMillis, options);
  const tell = (format: DateFormat) => DateUtil.getDateStrByMs(timeMillis, { format });

  if (DateUtil.isYesterdayByMillis(timeMillis, now)) {
    return info.customYesterday + (dayFormat === 'Full' ? ` ${tell('HOUR_MINUTE')}` : '');
  }
  if (dayFormat !== 'Simple' && !DateUtil.yearIsEqualByMillis(timeMillis, now)) {
    return tell(dayFormat === 'Full' ? 'YEAR_MONTH_DAY_HOUR_MINUTE' : 'YEAR_MONTH_DAY');
  }
  if (elapsed < 10_000 && timeMillis <= now) return info.lessThanTenSecond;
  if (elapsed < 2 * minute) return info.oneMinute + suffix;
  if (elapsed < hour) return Math.round(elapsed / minute) + info.minutes + suffix;
  if (elapsed < day) return Math.round(elapsed / hour) + info.hours + suffix;

  const days = Math.round(elapsed / day);
  const isCounted = dayFormat === 'Simple' || days === 1 || (days === 2 && info.keepTwoDays);
  if (isCounted) return countDays(days, info) + suffix;
  return tell(dayFormat === 'Full' ? 'MONTH_DAY_HOUR_MINUTE' : 'MONTH_DAY');
}

/** When a relative has last looked in, with the words of "invite_zh". */
function inviteFormat(timeMillis: number, options: TimelineOptions = {}) {
  const { info, elapsed, suffix } = prepare(timeMillis, options);
  const days = elapsed / day;
  const wholeDays = Math.round(days);
  if (wholeDays === 0) return '今天来过';
  if (wholeDays < 30) return countDays(wholeDays, info) + suffix;
  if (wholeDays < 365) return Math.round(days / 30) + info.months + suffix;
  return Math.round(days / 360) + info.years + suffix;
}

function prepare(timeMillis: number, options: TimelineOptions) {
  const { locTimeMillis: now = Date.now(), locale = 'zh', dayFormat = 'Common' } = options;
  const info = timelineInfoMap.get(locale) ?? chinese;
  const elapsed = Math.abs(now - timeMillis);
  return timeMillis > now
    ? { now, info, elapsed, suffix: info.suffixAfter, dayFormat: 'Simple' as const }
    : { now, info, elapsed, suffix: info.suffixAgo, dayFormat };
}

function countDays(days: number, info: typeof chinese) {
  return days === 1 ? info.oneDay : days + info.days;
}

export const TimelineUtil = { format, inviteFormat };
