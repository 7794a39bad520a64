import { useEffect, useRef, useState } from 'react';
import type { FamilyItem } from '../../family/family_item';
import { RouteAwareUserTrackWidget } from '../../telemetry/page_track/route_aware_user_track_widget';
import { useRoute } from '../../toolkit/navigator/use_route';
import { BackButton } from '../../ui/widgets/back_button';
import { NavHeader } from '../../ui/widgets/nav_header';
import { TouchRest } from '../touch_rest';
import { QueueRows } from './queue_rows';
import { ScanPageAvatar } from './scan_page_avatar';
import { StatusHeader } from './status_header';
import { UploadQueue } from './upload_queue';
import styles from './upload_queue_page.module.css';

/** The backup of a family. Its parts follow the queue by themselves, as that tells of each file. */
export function UploadQueuePage({ familyItem }: { familyItem: FamilyItem }) {
  const route = useRoute();
  const scroller = useRef<HTMLElement>(null);
  const [queue] = useState(() => new UploadQueue(familyItem));
  const [touchRest] = useState(() => new TouchRest());

  useEffect(() => queue.open(), [queue]);

  return (
    <RouteAwareUserTrackWidget delegate={queue.stat.delegate}>
      <div className={styles.page}>
        <NavHeader height={56} left={<BackButton onTap={() => route.close()} />} title="备份队列" />
        <main ref={scroller} className={styles.content} onTouchStart={touchRest.begin}>
          <ScanPageAvatar familyId={queue.familyId} />
          <StatusHeader queue={queue} />
          <QueueRows queue={queue} scroller={scroller} canFollow={() => touchRest.isOver} />
        </main>
      </div>
    </RouteAwareUserTrackWidget>
  );
}
