import { memo, useEffect, useState } from 'react';
import { countColumns } from '../../feed/cards/grid_image';
import { MomentGrid } from '../../interactions/media_grid/moment_grid';
import { DateTitle } from '../../moments/days/date_title';
import type { DateItem } from '../../moments/media/date_item';
import { afterFrame } from '../../platform/after_frame';
import { ScanDetectEvent, scanDetectNotifier } from '../../scan/engine/scan_detect_notifier';
import { ScanFlowModel } from '../../scan/engine/scan_flow_model';
import { assetUrl } from '../../ui/asset_url';
import { estimateGridHeight } from '../estimate_grid_height';
import { LazyList } from '../lazy_list';
import { TouchRest } from '../touch_rest';
import styles from './scan_days.module.css';

/** The moments that the scan has found, by their days. The list follows it unless it is touched. */
export function ScanDays() {
  const days = useScannedDays();
  const [touchRest] = useState(() => new TouchRest());
  if (days.length === 0) {
    return <img className={styles.scanning} src={assetUrl('assets/images/scanning.png')} alt="" />;
  }
  return (
    <div className={styles.list} onTouchStart={touchRest.begin}>
      <LazyList
        items={days}
        getKey={({ date }) => date}
        estimateHeight={({ moments }) =>
          moments.reduce((height, { medias }) => {
            const count = Math.min(medias.length, 9);
            return height + 16 + estimateGridHeight(count, countColumns(count, 3));
          }, 60)
        }
        itemBuilder={(day) => <Day day={day} />}
        canFollow={() => touchRest.isOver}
      />
    </div>
  );
}

/** After them there may be other days. */
const dayEvents: readonly number[] = [
  ScanDetectEvent.ON_SCAN_DETECT_START,
  ScanDetectEvent.ON_SCAN_DETECT_FINISH,
  ScanDetectEvent.ON_MOMENT_ITEM_READY,
];

function useScannedDays() {
  const [days, setDays] = useState(getDays);
  useEffect(
    () =>
      scanDetectNotifier.subscribe(async ({ code }) => {
        if (!dayEvents.includes(code)) return;
        // A moment is told of before it is among the others.
        await afterFrame();
        setDays(getDays());
      }),
    [],
  );
  return days;
}

const getDays = () => [...ScanFlowModel.getScanningDateItems(scanDetectNotifier.familyId ?? '')];

/** A day that has got another moment is another object. */
const Day = memo(function Day({ day }: { day: DateItem }) {
  return (
    <section>
      <div className={styles.title}>
        <DateTitle time={day.date} />
      </div>
      {day.moments.map((moment) => (
        <div key={moment.momentId} className={styles.moment}>
          <MomentGrid momentItem={moment} expand={false} />
        </div>
      ))}
    </section>
  );
});
