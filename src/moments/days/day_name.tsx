import { today } from '../../platform/today';
import { DateUtil } from '../../shell/utils/date_util';
import { useChanges } from '../../toolkit/use_changes';

/** What the day of a moment is called, which another day changes. The time is in epoch milliseconds. */
export function DayName({ time }: { time: number }) {
  useChanges(today, () => today.date);
  return DateUtil.formatMomentTime(time);
}
