import { type Ref, useImperativeHandle, useRef } from 'react';
import type { LinkBar } from '../feed/list/list_config';
import { VogLoadingWidget } from '../ui/page_states/vog_loading';

/** Grows while the list is pulled down, and stays until that is refreshed. */
export function TimelineLinkBar({ ref }: { ref: Ref<LinkBar> }) {
  const view = useRef<HTMLDivElement>(null);
  useImperativeHandle(ref, () => {
    let isRefreshing = false;
    const scale = (size: number) => {
      if (view.current) view.current.style.transform = `scale(${size})`;
    };
    return {
      onOffsetChange: (offset) => {
        if (!isRefreshing) scale(Math.min(offset / 80, 1));
      },
      onModeChange: (status) => {
        isRefreshing = status === 'refreshing';
        if (status === 'completed' || status === 'idle') scale(0);
      },
    };
  }, []);
  return (
    <div ref={view} style={{ transform: 'scale(0)', transition: 'transform 0.1s' }}>
      <VogLoadingWidget size={20} strokeWidth={3} />
    </div>
  );
}
