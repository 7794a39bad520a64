/*
 * Renders three hundred rows to exercise tracking in a long list. One ref joins the parts: the
 * page puts its content element there, and the checker takes the same element as its viewport.
 * Appearing and being tapped each send an event with the day of the row.
 */
import { useRef } from 'react';
import { ExposeChecker } from '../telemetry/exposure/expose_checker';
import { UserTrack } from '../telemetry/user_track';
import { ExtendListViewBuilder } from '../ui/extend_listview/extend_list_view_builder';
import { Toast } from '../ui/toast/toast';
import styles from './sample_list_page.module.css';
import { SamplePage } from './sample_page';

const userTrack = new UserTrack('kirn', { spmb: 'samplelist', pageName: 'page_samplelist' });

/**
 * The text is also the id of the row, so no two may be equal: 第1天 to 第300天.
 */
const days = Array.from({ length: 300 }, (_, index) => `第${index + 1}天`);

/** A long list whose rows are tracked as they come into view and when they are tapped. */
export function SampleListPage() {
  const list = useRef<HTMLElement>(null);
  return (
    <SamplePage title="三百天" name="samplelist" content={list}>
      <ExposeChecker viewport={list}>
        <ExtendListViewBuilder
          items={days}
          itemIdBuilder={(day) => day}
          itemBuilder={(day, index) => <Row day={day} index={index} />}
          onItemAppear={(day) => void userTrack.expose('day_display', { day })}
          onItemTap={(day) => {
            // Not awaited, so the toast comes up without waiting for the event.
            void userTrack.click('day_click', { day });
            Toast.show(day);
          }}
        />
      </ExposeChecker>
    </SamplePage>
  );
}

/**
 * The colours turn by 13 degrees a row and start over after 360: index 28 gives 364, the same as
 * 4.
 */
function Row({ day, index }: { day: string; index: number }) {
  return (
    <div className={styles.row}>
      <span className={styles.mark} style={{ background: `hsl(${index * 13} 80% 85%)` }} />
      <span className={styles.texts}>
        <strong>{day}</strong>
        <small>宝贝又长大了一点点</small>
      </span>
    </div>
  );
}
