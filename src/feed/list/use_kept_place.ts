import type { Virtualizer } from '@tanstack/react-virtual';
import { useEffect, useLayoutEffect, useRef } from 'react';
import { shiftScroll } from '../../toolkit/scroll_shift';
import type { BaseItem } from '../base_item';

/**
 * When the first row in sight is taken away, keeps the next one where it is on the screen. All other
 * changes above what is being read the virtualizer evens out by itself.
 */
export function useKeptPlace(
  virtualizer: Virtualizer<HTMLElement, Element>,
  scroller: HTMLElement,
  items: readonly BaseItem[],
  isAtTop: boolean,
) {
  const offset = useRef(0);
  useEffect(() => {
    const follow = () => {
      offset.current = scroller.scrollTop;
    };
    follow();
    scroller.addEventListener('scroll', follow, { passive: true });
    return () => scroller.removeEventListener('scroll', follow);
  }, [scroller]);

  const rows = virtualizer.getVirtualItems();
  const shown = useRef({ items, rows });
  useLayoutEffect(() => {
    const before = shown.current;
    shown.current = { items, rows };
    if (before.items === items || isAtTop) return;
    const find = (key: unknown) => items.findIndex(({ id }) => id === key);
    const inSight = before.rows.filter(({ end }) => end > offset.current);
    const kept = inSight.find(({ key }) => find(key) >= 0);
    if (!kept || kept === inSight[0]) return;
    const { start = kept.start } = virtualizer.measurementsCache[find(kept.key)] ?? {};
    shiftScroll(scroller, () => {
      scroller.scrollTop = offset.current + start - kept.start;
    });
  });
}
