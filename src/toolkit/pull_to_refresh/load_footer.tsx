import { type MouseEvent, type ReactNode, useEffect, useEffectEvent, useRef } from 'react';
import { useChanges } from '../use_changes';
import type { LoadStatus, RefreshController } from './refresh_controller';

interface LoadFooterProps {
  controller: RefreshController;
  scroller: HTMLElement | null;
  onLoading?: () => void;
  build: (status: LoadStatus) => ReactNode;
}

/** How far a finger pulls up a list that can't move to ask for more. */
const pullDistance = 30;

/** Loads more as the user comes to the end of a list. */
export function LoadFooter({ controller, scroller, onLoading, build }: LoadFooterProps) {
  const footer = useRef<HTMLDivElement>(null);
  const status = useChanges(controller, () => controller.footerStatus);

  const load = () => {
    controller.changeFooter('loading');
    onLoading?.();
  };
  const reach = useEffectEvent(() => {
    if (controller.footerStatus === 'idle') load();
  });

  useEffect(() => {
    const end = footer.current;
    if (!scroller || !end) return;
    const listening = new AbortController();
    const options = { passive: true, signal: listening.signal };
    let startY = 0;
    const observer = new IntersectionObserver(
      (entries) => {
        // A short list shows its end before anybody has moved it.
        if (entries.at(-1)?.isIntersecting && scroller.scrollTop > 0) reach();
      },
      // The end of a list can be a fraction of a pixel out of reach.
      { root: scroller, rootMargin: '0px 0px 1px' },
    );
    observer.observe(end);
    // The observer doesn't know yet of rows that have come since the last frame.
    const pull = () => {
      if (end.getBoundingClientRect().top < scroller.getBoundingClientRect().bottom + 1) reach();
    };
    const touchStart = ({ touches }: TouchEvent) => {
      startY = touches[0]?.clientY ?? 0;
    };
    const touchEnd = ({ changedTouches }: TouchEvent) => {
      const distance = startY - (changedTouches[0]?.clientY ?? startY);
      if (distance > pullDistance) pull();
    };
    const wheel = ({ deltaY }: WheelEvent) => {
      if (deltaY > 0) pull();
    };
    scroller.addEventListener('touchstart', touchStart, options);
    scroller.addEventListener('touchend', touchEnd, options);
    scroller.addEventListener('wheel', wheel, options);
    return () => {
      observer.disconnect();
      listening.abort();
    };
  }, [scroller]);

  const tap = ({ target }: MouseEvent) => {
    const isControl = (target as Element).closest('button, a');
    if (!isControl && (status === 'idle' || status === 'failed')) load();
  };

  return (
    // biome-ignore lint/a11y: as a button it would hide the buttons in it from assistive technology
    <div ref={footer} role="status" onClick={tap}>
      {build(status)}
    </div>
  );
}
