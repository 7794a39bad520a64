import { type ReactNode, useEffect, useEffectEvent, useRef } from 'react';
import { useChanges } from '../use_changes';
import { followDrags } from './follow_drags';
import { LoadFooter } from './load_footer';
import { buildPlainFooter, plainHeader } from './plain_views';
import { Pull } from './pull';
import styles from './pull_to_refresh.module.css';
import type { LoadStatus, RefreshController } from './refresh_controller';
import type { RefreshHeader } from './refresh_header';

interface PullToRefreshProps {
  controller: RefreshController;
  /** Ends with `refreshCompleted`. */
  onRefresh?: () => void;
  /** Ends with `loadComplete`, `loadFailed` or `loadNoData`. */
  onLoading?: () => void;
  enablePullDown?: boolean;
  enablePullUp?: boolean;
  header?: RefreshHeader;
  footer?: (status: LoadStatus) => ReactNode;
  /** How far the list can be pulled beyond its top. */
  maxOverScrollExtent?: number;
  /** What scrolls the list, and perhaps something above it. Null until it is there. */
  scroller: HTMLElement | null;
  children: ReactNode;
}

/** A scroller's list, which refreshes when it is pulled down and loads more at its end. */
export function PullToRefresh({
  controller,
  onRefresh,
  onLoading,
  enablePullDown = true,
  enablePullUp = true,
  header = plainHeader,
  footer = buildPlainFooter,
  maxOverScrollExtent = 120,
  scroller,
  children,
}: PullToRefreshProps) {
  const content = useRef<HTMLDivElement>(null);
  const headerStatus = useChanges(controller, () => controller.headerStatus);
  const getSettings = useEffectEvent(() => ({ header, maxOverScrollExtent, onRefresh }));

  useEffect(() => {
    if (!scroller || !content.current) return;
    const pull = new Pull(scroller, content.current, controller, () => getSettings());
    const disconnect = pull.connect();
    const stopDrags = enablePullDown ? followDrags(scroller, pull) : undefined;
    return () => {
      stopDrags?.();
      disconnect();
    };
  }, [controller, scroller, enablePullDown]);

  return (
    <div ref={content} className={styles.content}>
      {header.build && <div className={styles.header}>{header.build(headerStatus)}</div>}
      {children}
      {enablePullUp && (
        <LoadFooter
          controller={controller}
          scroller={scroller}
          onLoading={onLoading}
          build={footer}
        />
      )}
    </div>
  );
}
