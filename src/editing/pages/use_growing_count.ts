import { type RefObject, useEffect, useState } from 'react';
import { findScroller } from '../../toolkit/find_scroller';

/** So many more are there each time. */
const step = 4;

/**
 * How many items of a long page to build: more of them whenever the user comes near the element behind
 * the last one. What was there once stays.
 */
export function useGrowingCount(end: RefObject<HTMLElement | null>, total: number) {
  const [count, setCount] = useState(step);
  const isComplete = count >= total;

  useEffect(() => {
    const { current } = end;
    if (!current || isComplete) return;
    const observer = new IntersectionObserver(
      (entries) => {
        if (entries.some(({ isIntersecting }) => isIntersecting)) setCount(count + step);
      },
      { root: findScroller(current), rootMargin: '100% 0px' },
    );
    observer.observe(current);
    return () => observer.disconnect();
  }, [end, count, isComplete]);

  return count;
}
