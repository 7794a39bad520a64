import { type CSSProperties, type ReactNode, useLayoutEffect, useRef } from 'react';
import { useChanges } from '../../toolkit/use_changes';
import type { ZTabHelper } from './feeds_tab_item';
import { followTabs } from './follow_tabs';
import type { TabSlide } from './tab_slide';
import styles from './z_tab_bar.module.css';

const minTabHeight = 46;

interface ZTabBarProps {
  tabs: readonly ZTabHelper[];
  /** Moves the pages of the tabs. */
  slide: TabSlide;
  tabHeight?: number;
  /** The tabs are as wide as they need, and the bar scrolls. Otherwise they share its width. */
  isScrollable?: boolean;
  /** Lies over the whole tab in front. Without one a line lies below it. */
  indicator?: ReactNode;
  /** The thickness of that line, and the room kept free for it below every tab. */
  indicatorWeight?: number;
  /** Hears of each tap before its tab comes to the front. */
  onTap?: (id: string) => void;
}

/** A bar of tabs, whose indicator, labels and place follow the pages as they slide. */
export function ZTabBar({
  tabs,
  slide,
  tabHeight = 0,
  isScrollable = false,
  indicator,
  indicatorWeight = 2,
  onTap,
}: ZTabBarProps) {
  const frontId = useChanges(slide, () => slide.frontId);
  const bar = useRef<HTMLDivElement>(null);
  const mark = useRef<HTMLDivElement>(null);
  const ids = tabs.map(({ id }) => id).join();

  // biome-ignore lint/correctness/useExhaustiveDependencies: other tabs have other places
  useLayoutEffect(() => {
    if (bar.current && mark.current) return followTabs(slide, bar.current, mark.current);
  }, [slide, ids]);

  const sizes = {
    '--tab-height': `${Math.max(tabHeight, minTabHeight)}px`,
    '--weight': `${indicatorWeight}px`,
  } as CSSProperties;
  return (
    <div
      ref={bar}
      role="tablist"
      className={styles.bar}
      data-scrollable={isScrollable || undefined}
      style={sizes}
    >
      <div className={styles.tabs}>
        <div ref={mark} className={styles.indicator} hidden={tabs.length === 0}>
          {indicator ?? <div className={styles.line} />}
        </div>
        {tabs.map(({ id, label, view }) => (
          <button
            key={id}
            type="button"
            role="tab"
            data-tab={id}
            aria-selected={id === frontId}
            className={styles.tab}
            onClick={() => {
              onTap?.(id);
              slide.select(id);
            }}
          >
            {view ?? <span className={styles.label}>{label}</span>}
          </button>
        ))}
      </div>
    </div>
  );
}
