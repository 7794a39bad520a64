import type { MouseEvent, ReactNode } from 'react';
import styles from './date_title.module.css';
import { DayName } from './day_name';

interface DateTitleProps {
  /** Epoch milliseconds. */
  time: number;
  /** Whether the circle behind the day is filled. */
  showBgImage?: boolean;
  /** Stands after the day. */
  children?: ReactNode;
  /** Called by a double tap while the head lies at the top of the screen. */
  onScrollTopDoubleTap?: () => void;
}

/** The head of one day in a list of moments. */
export function DateTitle({
  time,
  showBgImage = true,
  children,
  onScrollTopDoubleTap,
}: DateTitleProps) {
  const handleDoubleTap = ({ currentTarget }: MouseEvent<HTMLElement>) => {
    const inset = getComputedStyle(currentTarget).getPropertyValue('--safe-top');
    const top = Number.parseFloat(inset) || 50;
    if (currentTarget.getBoundingClientRect().top <= top) onScrollTopDoubleTap?.();
  };

  return (
    // biome-ignore lint/a11y: a shortcut for fingers only
    <div className={styles.head} onDoubleClick={handleDoubleTap}>
      <h2 className={styles.title}>
        <span className={styles.circle} data-filled={showBgImage || undefined} />
        <DayName time={time} />
      </h2>
      {children}
    </div>
  );
}
