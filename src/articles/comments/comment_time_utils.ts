/*
 * Words the age of a comment by its size: in minutes or hours within a day, then as a date, which
 * has its year from 365 days on.
 */
import { DateUtil } from '../../shell/utils/date_util';

const minute = 60_000;
const hour = 60 * minute;
const day = 24 * hour;

export const CommentTimeUtils = {
  /** When a comment was written, in epoch milliseconds, as its readers are told. */
  display(createTime = 0) {
    const age = Date.now() - createTime;
    // 0 stands for a missing time, and one ahead of the reader's clock gets no text either.
    if (createTime === 0 || age < 0) return '';
    if (age >= 365 * day) return format(createTime, 'YEAR_MONTH_DAY_HOUR_MINUTE');
    if (age >= day) return format(createTime, 'MONTH_DAY_HOUR_MINUTE');
    // The larger limits have failed by now, so 90 minutes land here and 1.5 is cut to 1.
    if (age >= hour) return `${Math.floor(age / hour)}小时前`;
    if (age >= minute) return `${Math.floor(age / minute)}分钟前`;
    return '刚刚';
  },
};

function format(time: number, format: 'YEAR_MONTH_DAY_HOUR_MINUTE' | 'MONTH_DAY_HOUR_MINUTE') {
  return DateUtil.getDateStrByMs(time, { format });
}
