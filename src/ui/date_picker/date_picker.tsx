import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { type ScrollNotification, scrollNotifications } from '../../toolkit/scroll_notifications';
import styles from './date_picker.module.css';
import { getRow, Wheel } from './wheel';

const firstYear = 2000;

interface DatePickerProps {
  initialDate: Date;
  /** Gets the chosen day, or nothing if there is none. */
  onClose: (date?: Date) => void;
}

/** The days from 1 January 2000 to today, on a wheel each for year, month and day. */
export function DatePicker({ initialDate, onClose }: DatePickerProps) {
  const wheels = useRef<HTMLDivElement>(null);
  const [today] = useState(Date.now);
  const [date, setDate] = useState(
    () => new Date(Math.max(Math.min(+initialDate, today), +new Date(firstYear, 0))),
  );

  /** The day, or today if that is earlier. */
  const orToday = (year: number, month: number, day: number) =>
    new Date(Math.min(+new Date(year, month, day), today));
  const getLastMonth = (year: number) => orToday(year, 11, 31).getMonth();
  const getLastDay = (year: number, month: number) => orToday(year, month + 1, 0).getDate();

  /** The day in the middle, even while the wheels turn. They may still have rows too many. */
  const readDate = () => {
    const [years = 0, months = 0, days = 0] = Array.from(wheels.current?.children ?? [], getRow);
    const year = firstYear + years;
    const month = Math.min(months, getLastMonth(year));
    return new Date(year, month, Math.min(days + 1, getLastDay(year, month)));
  };

  const follow = useEffectEvent(({ type, scroller }: ScrollNotification) => {
    if (type === 'end' && scroller.parentElement === wheels.current) setDate(readDate());
  });
  useEffect(() => scrollNotifications.subscribe((event) => follow(event)), []);

  const year = date.getFullYear();
  const month = date.getMonth();
  return (
    <div className={styles.picker}>
      <div className={styles.bar}>
        <button type="button" className={styles.cancel} onClick={() => onClose()}>
          取消
        </button>
        <button type="button" onClick={() => onClose(readDate())}>
          确认
        </button>
      </div>
      {/* A finger turns the wheels and doesn't pull the sheet that they lie on. */}
      <div
        ref={wheels}
        className={styles.wheels}
        onPointerDown={(event) => event.stopPropagation()}
      >
        <Wheel unit="年" first={firstYear} last={new Date(today).getFullYear()} value={year} />
        <Wheel unit="月" first={1} last={getLastMonth(year) + 1} value={month + 1} />
        <Wheel unit="日" first={1} last={getLastDay(year, month)} value={date.getDate()} />
      </div>
    </div>
  );
}
