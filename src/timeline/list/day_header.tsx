import { memo } from 'react';
import { DateTitle } from '../../moments/days/date_title';
import { KidsDateInfo } from '../../moments/days/kids_date_info';
import { eventBus } from '../../shell/events/event_bus';
import styles from './day_header.module.css';
import { useFamily } from './use_family';

interface DayHeaderProps {
  familyId: string;
  /** Epoch milliseconds. */
  time: number;
}

const scrollToTop = () => eventBus.emit('EVENT_FEED_TAB_ACTION_SCROLL_TOP_REFRESH');

/** A day of a timeline, and how old the children were. */
export const DayHeader = memo(function DayHeader({ familyId, time }: DayHeaderProps) {
  const family = useFamily(familyId);
  return (
    <div className={styles.header}>
      <DateTitle time={time} onScrollTopDoubleTap={scrollToTop}>
        {family && <KidsDateInfo time={time} family={family} />}
      </DateTitle>
    </div>
  );
});
