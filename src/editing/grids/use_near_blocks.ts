import { type RefObject, useEffect, useState } from 'react';
import { findScroller } from '../../toolkit/find_scroller';

export interface Blocks {
  readonly first: number;
  /** Below `first` while none is near. */
  readonly last: number;
}

/**
 * Tells which blocks of a long view the user sees, or is near. Each has an empty element in the view
 * that takes its place, with its number as `data-block`.
 */
export function useNearBlocks(view: RefObject<HTMLElement | null>, count: number): Blocks {
  const [blocks, setBlocks] = useState<Blocks>({ first: 0, last: -1 });

  // biome-ignore lint/correctness/useExhaustiveDependencies: other blocks have other elements
  useEffect(() => {
    const { current } = view;
    if (!current) return;
    const near = new Set<number>();
    const observer = new IntersectionObserver(
      (entries) => {
        // A covered page shows nothing, but is to come back as it was.
        if (current.closest('[data-offstage]')) return;
        for (const { target, isIntersecting } of entries) {
          const block = Number((target as HTMLElement).dataset.block);
          if (isIntersecting) near.add(block);
          else near.delete(block);
        }
        setBlocks({ first: Math.min(...near), last: Math.max(...near) });
      },
      { root: findScroller(current), rootMargin: '50% 0px' },
    );
    for (const block of current.querySelectorAll('[data-block]')) observer.observe(block);
    return () => observer.disconnect();
  }, [view, count]);

  return blocks;
}
