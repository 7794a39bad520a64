/** Where each format cuts the text of a time, or for the Chinese ones its Chinese text. */
const cuts = {
  NORMAL: [0, 19],
  YEAR_MONTH_DAY_HOUR_MINUTE: [0, 16],
  YEAR_MONTH_DAY: [0, 10],
  YEAR_MONTH: [0, 7],
  MONTH_DAY: [5, 10],
  MONTH_DAY_HOUR_MINUTE: [5, 16],
  HOUR_MINUTE_SECOND: [11, 19],
  HOUR_MINUTE: [11, 16],
  ZH_DEFAULT: [0],
  ZH_NORMAL: [0, 21],
  ZH_YEAR_MONTH_DAY_HOUR_MINUTE: [0, 18],
  ZH_YEAR_MONTH_DAY: [0, 11],
  ZH_YEAR_MONTH: [0, 8],
  ZH_MONTH_DAY: [5, 11],
  ZH_MONTH_DAY_HOUR_MINUTE: [5, 18],
  ZH_HOUR_MINUTE_SECOND: [12, 21],
  ZH_HOUR_MINUTE: [12, 18],
} as const;

export type DateFormat = keyof typeof cuts;

interface DateTextOptions {
  format?: DateFormat;
  /** Tells the time in UTC instead of the phone's own. */
  isUtc?: boolean;
}

/** The day of a moment. The last days have names, but only within this month. */
function formatMomentTime(ms: number) {
  const date = new Date(ms);
  const now = new Date();
  const day = `${date.getMonth() + 1}月${date.getDate()}日`;
  if (!yearIsEqual(date, now)) return `${date.getFullYear()}年${day}`;
  if (date.getMonth() !== now.getMonth()) return day;
  return ['今天', '昨天', '前天'][now.getDate() - date.getDate()] ?? day;
}

function yearIsEqual(a: Date, b: Date) {
  return a.getFullYear() === b.getFullYear();
}

function yearIsEqualByMillis(a: number, b: number) {
  return yearIsEqual(new Date(a), new Date(b));
}

/** From 1 to 366. */
function getDayOfYear(date: Date) {
  const year = date.getFullYear();
  return (Date.UTC(year, date.getMonth(), date.getDate()) - Date.UTC(year, 0, 0)) / 86_400_000;
}

/** Whether the date lies on the day before that of the reference. */
function isYesterday(date: Date, reference: Date) {
  const yesterday = new Date(reference);
  yesterday.setDate(reference.getDate() - 1);
  return date.toDateString() === yesterday.toDateString();
}

function isYesterdayByMillis(ms: number, reference: number) {
  return isYesterday(new Date(ms), new Date(reference));
}

function isLeapYearByYear(year: number) {
  return (year % 4 === 0 && year % 100 !== 0) || year % 400 === 0;
}

function isZHFormat(format: DateFormat) {
  return format.startsWith('ZH_');
}

/** Makes "2021年03月05日 08时09分10秒123毫秒" of "2021-03-05 08:09:10.123". */
function convertToZHDateTimeString(text: string) {
  const date = text.replace('-', '年').replace('-', '月').replace(' ', '日 ');
  return `${date.replace(':', '时').replace(':', '分').replace('.', '秒')}毫秒`;
}

/** A Chinese format leaves the text whole. */
function formatDateTime(text: string, format: DateFormat) {
  return isZHFormat(format) ? text : text.slice(...cuts[format]);
}

/** Any other than a Chinese format leaves the Chinese text whole. */
function formatZHDateTime(text: string, format: DateFormat) {
  const chinese = convertToZHDateTimeString(text);
  return isZHFormat(format) ? chinese.slice(...cuts[format]) : chinese;
}

function getDateStrByDateTime(date: Date, options?: DateTextOptions): string;
function getDateStrByDateTime(date?: Date, options?: DateTextOptions): string | undefined;
function getDateStrByDateTime(
  date?: Date,
  { format = 'NORMAL', isUtc = false }: DateTextOptions = {},
) {
  if (!date) return undefined;
  const text = isUtc ? toUtcText(date) : toLocalText(date);
  return isZHFormat(format) ? formatZHDateTime(text, format) : formatDateTime(text, format);
}

function getDateStrByMs(ms: number, options?: DateTextOptions): string;
function getDateStrByMs(ms?: number, options?: DateTextOptions): string | undefined;
function getDateStrByMs(ms?: number, options?: DateTextOptions) {
  return getDateStrByDateTime(getDateTimeByMs(ms), options);
}

function getDateTimeByMs(ms?: number) {
  return ms === undefined ? undefined : new Date(ms);
}

/** "2021-03-05 00:09:10.123Z" */
function toUtcText(date: Date) {
  return date.toISOString().replace('T', ' ');
}

/** "2021-03-05 08:09:10.123" */
function toLocalText(date: Date) {
  const shifted = new Date(date.getTime() - date.getTimezoneOffset() * 60_000);
  return toUtcText(shifted).slice(0, -1);
}

/** Texts and calendar days of times, which are the phone's own. */
export const DateUtil = {
  formatMomentTime,
  yearIsEqual,
  yearIsEqualByMillis,
  getDayOfYear,
  isYesterday,
  isYesterdayByMillis,
  isLeapYearByYear,
  isZHFormat,
  convertToZHDateTimeString,
  formatDateTime,
  formatZHDateTime,
  getDateStrByDateTime,
  getDateStrByMs,
  getDateTimeByMs,
  toLocalText,
};
