function isSameDay(a: Date, b: Date) {
  return a.toDateString() === b.toDateString();
}

function isSameDayInMillis(a: number, b: number) {
  return isSameDay(new Date(a), new Date(b));
}

/** The length of a video in milliseconds as "1:05", or with hours "1:2:05". No second is ever 00. */
function duration2String(ms: number) {
  if (ms < 0) return '-: negtive';
  const seconds = Math.trunc(ms / 1000);
  const hours = Math.trunc(seconds / 3600);
  const text = `${Math.trunc(seconds / 60) % 60}:${String(seconds % 60 || 1).padStart(2, '0')}`;
  return hours > 0 ? `${hours}:${text}` : text;
}

function isLessThan30Mins(a: number, b: number) {
  return Math.abs(a - b) < 1_800_000;
}

/** The start of the day, as the family counts its days. */
function getDateByTime(ms: number) {
  return new Date(ms).setHours(0, 0, 0, 0);
}

/** Sums with times, in epoch milliseconds. */
export const TimeUtils = {
  isSameDay,
  isSameDayInMillis,
  duration2String,
  isLessThan30Mins,
  getDateByTime,
};
