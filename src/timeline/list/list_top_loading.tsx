import { type Ref, useImperativeHandle, useRef, useState } from 'react';
import type { LinkBar } from '../../feed/list/list_config';
import type { RefreshStatus } from '../../toolkit/pull_to_refresh/refresh_controller';
import { ScanCircularProgress } from '../../ui/badges/scan_circular_progress';
import styles from './list_top_loading.module.css';

/** How far the list is pulled when the ring has its full size. */
const fullDistance = 80;

/** A ring that grows while the list is pulled, and shrinks once that is refreshed. */
export function ListTopLoading({ ref }: { ref: Ref<LinkBar> }) {
  const view = useRef<HTMLDivElement>(null);
  const [isVisible, setVisible] = useState(false);

  useImperativeHandle(ref, () => {
    let status: RefreshStatus = 'idle';
    const resize = (scale: number, duration = 0) => {
      if (!view.current) return;
      view.current.style.scale = String(scale);
      view.current.style.transitionDuration = `${duration}ms`;
    };
    return {
      onOffsetChange(offset) {
        if (status === 'idle' || status === 'canRefresh') {
          resize(Math.min(offset / fullDistance, 1));
        }
        if (offset > 0) setVisible(true);
        else if (status === 'idle') setVisible(false);
      },
      onModeChange(next) {
        status = next;
        if (status === 'idle') setVisible(false);
      },
      async endRefresh() {
        resize(0, 300);
      },
    };
  }, []);

  return (
    <div ref={view} className={styles.ring}>
      {isVisible && <ScanCircularProgress />}
    </div>
  );
}
