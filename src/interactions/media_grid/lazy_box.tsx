import { type ReactNode, useEffect, useRef, useState } from 'react';
import { findScroller } from '../../toolkit/find_scroller';
import styles from './lazy_box.module.css';

interface LazyBoxProps {
  /** As CSS writes it, percentages being those of the width. */
  height: string;
  build: () => ReactNode;
}

/** Keeps a place free. What belongs there is drawn only while the user sees it, or is near it. */
export function LazyBox({ height, build }: LazyBoxProps) {
  const box = useRef<HTMLDivElement>(null);
  const [isNear, setNear] = useState(false);

  useEffect(() => {
    const { current } = box;
    if (!current) return;
    const observer = new IntersectionObserver(
      (entries) => {
        const isNear = entries.at(-1)?.isIntersecting ?? false;
        // A covered page shows nothing, but is to come back as it was.
        if (isNear || !current.closest('[data-offstage]')) setNear(isNear);
      },
      { root: findScroller(current), rootMargin: '100% 0px' },
    );
    observer.observe(current);
    return () => observer.disconnect();
  }, []);

  return (
    <div ref={box} className={styles.box} style={{ paddingTop: height }}>
      {isNear && <div className={styles.content}>{build()}</div>}
    </div>
  );
}
