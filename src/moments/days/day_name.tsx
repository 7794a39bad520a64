import { today } from '../../platform/today';
import { DateUtil } from '../../shell/utils/date_util';
import { useChanges } from '../../toolkit/use_changes';

/**
 * What the day of a moment is called, which another day changes. The time is in epoch milliseconds. In
 * a narrow place the year stands above the rest.
 */
export function DayName({ time }: { time: number }) {
  useChanges(today, () => today.date);
  const [day, year] = DateUtil.formatMomentTime(time).split('年').reverse();
  if (!year) return day;
  return (
    <>
      {year}年<wbr />
      {day}
    </>
  );
}
