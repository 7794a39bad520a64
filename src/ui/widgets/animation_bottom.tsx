import type { CSSProperties, ReactNode } from 'react';
import styles from './animation_bottom.module.css';

interface AnimationBottomProps {
  /** From where it comes, in pixels from its own place. */
  offsetX?: number;
  offsetY?: number;
  /** In milliseconds. */
  duration: number;
  children: ReactNode;
}

/** Slides into its place when it first shows. */
export function AnimationBottom({
  offsetX = 0,
  offsetY = 0,
  duration,
  children,
}: AnimationBottomProps) {
  const start: Record<string, string> = { '--start': `translate(${offsetX}px, ${offsetY}px)` };
  const style: CSSProperties = { animationDuration: `${duration}ms`, ...start };
  return (
    <div className={styles.sliding} style={style}>
      {children}
    </div>
  );
}
