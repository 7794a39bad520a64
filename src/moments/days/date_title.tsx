import type { MouseEvent, ReactNode } from 'react';
import { today } from '../../platform/today';
import { DateUtil } from '../../shell/utils/date_util';
import { useChanges } from '../../toolkit/use_changes';
import styles from './date_title.module.css';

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
  // Another day gives it another name.
  useChanges(today, () => today.date);
  const handleDoubleTap = ({ currentTarget }: MouseEvent<HTMLElement>) => {
    const inset = getComputedStyle(currentTarget).getPropertyValue('--safe-top');
    const top = Number.parseFloat(inset) || 50;
    if (currentTarget.getBoundingClientRect().top <= top) onScrollTopDoubleTap?.();
  };

  return (
    // biome-ignore lint/a11y: a shortcut for fingers only
    <div className={styles.head} onDoubleClick={handleDoubleTap}>
      <span className={styles.circle} data-filled={showBgImage || undefined} />
      <h2 className={styles.title}>{DateUtil.formatMomentTime(time)}</h2>
      {children}
    </div>
  );
}
