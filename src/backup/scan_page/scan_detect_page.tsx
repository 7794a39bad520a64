import { useEffect, useEffectEvent, useRef } from 'react';
import { ScanDetectEvent, scanDetectNotifier } from '../../scan/engine/scan_detect_notifier';
import { scanState } from '../../scan/engine/scan_state';
import { ScanDetectStats } from '../../scan/stats/scan_detect_stats';
import { eventBus } from '../../shell/events/event_bus';
import { RouteAwareUserTrackWidget } from '../../telemetry/page_track/route_aware_user_track_widget';
import { useBackGuard } from '../../toolkit/navigator/use_back_guard';
import { useRoute } from '../../toolkit/navigator/use_route';
import { useSingleRun } from '../../toolkit/use_single_run';
import { ScanDays } from './scan_days';
import styles from './scan_detect_page.module.css';
import { ScanHeader } from './scan_header';
import { shrink } from './shrink';

/** How long the page stays while a scan goes on, and once it has ended, in milliseconds. */
const longestStay = 10_000;
const lastLook = 1000;

const delegate = {
  spmBPoint: 'firstscan',
  pageName: 'page_firstscan',
  get params() {
    const { familyItem } = scanState;
    return {
      ev_ct: 'register',
      familyid: familyItem?.familyId ?? 'null',
      kinship: familyItem?.statRoleType ?? 'null',
    };
  },
};

interface ScanDetectPageProps {
  /** "manual" leaves it to the user to close the page, unless nothing is found. */
  exitType?: string;
  /** How far from the middle of the screen the album shows the children, into whom the page shrinks. */
  alignX?: number;
}

/** What the scan that runs has found so far. The scan goes on without the page. */
export function ScanDetectPage({ exitType, alignX }: ScanDetectPageProps) {
  const route = useRoute();
  const header = useRef<HTMLElement>(null);
  const body = useRef<HTMLElement>(null);
  const isManual = exitType === 'manual';

  const [leave] = useSingleRun(async () => {
    if (!route.isOpen) return;
    if (alignX !== undefined && header.current && body.current) {
      eventBus.emit('EVENT_VOG_INIT_HEADER_ANIMATION');
      eventBus.emit('EVENT_VOG_PLAY_HEADER_ANIMATION');
      await shrink(header.current, body.current, alignX);
    }
    route.close();
  });

  useBackGuard(() => {
    if (!isManual) void leave();
    return isManual;
  });

  const leaveInTime = useEffectEvent(() => {
    void leave();
    // Also told of a page that has closed before.
    void ScanDetectStats.scan10s(true);
  });
  useEffect(() => {
    if (!isManual) setTimeout(() => leaveInTime(), longestStay);
  }, [isManual]);

  const leaveAfterScan = useEffectEvent((isEmpty: boolean) => {
    if (!isManual || isEmpty) setTimeout(() => void leave(), lastLook);
  });
  useEffect(() => {
    const unsubscribe = scanDetectNotifier.subscribe(({ code, data }) => {
      if (code === ScanDetectEvent.ON_SCAN_DETECT_FINISH) leaveAfterScan(data.isEmpty);
    });
    scanDetectNotifier.onPushScanDetectPage();
    return () => {
      scanDetectNotifier.onPopScanDetectPage();
      unsubscribe();
    };
  }, []);

  const collapse = () => {
    if (isManual) {
      route.close();
      return;
    }
    void leave();
    void ScanDetectStats.scan10s(false);
  };

  return (
    <RouteAwareUserTrackWidget delegate={delegate}>
      <div className={styles.page}>
        <ScanHeader ref={header} onCollapse={collapse} />
        <main ref={body} className={styles.body}>
          <ScanDays />
        </main>
      </div>
    </RouteAwareUserTrackWidget>
  );
}
