import {
  type CSSProperties,
  memo,
  type ReactNode,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import { createPortal } from 'react-dom';
import { momentNotifier } from '../../moments/engine/moment_notifier';
import { eventBus } from '../../shell/events/event_bus';
import { KeptPage } from '../../toolkit/page_view';
import { followFingers } from '../../toolkit/pan_zoom/follow_fingers';
import { useChanges } from '../../toolkit/use_changes';
import { assetUrl } from '../../ui/asset_url';
import { FeedHeader } from './feed_header';
import styles from './feed_tab.module.css';
import type { FeedsTabItem, TabType } from './feeds_tab_item';
import { TabSlide } from './tab_slide';
import { useEntryAnimation } from './use_entry_animation';
import { ZTabBar } from './z_tab_bar';

/** The room that is free below the tabs. */
const indicatorWeight = 2;

interface FeedTabProps {
  tabType: TabType;
  feedsTabItems: readonly FeedsTabItem[];
  /** The tab in front. */
  activeId: string | undefined;
  /** Lies over the tab in front, if there are others. */
  indicator?: ReactNode;
  feedsTabBarBuilder: (item: FeedsTabItem, tabType: TabType) => ReactNode;
  /** Gives a page, which lies in a scroller of its own. */
  feedsTabViewBuilder: (id: string, scroller: HTMLElement | null) => ReactNode;
  /** The user has brought another tab to the front. It stays the same function. */
  onPositionChange: (id: string) => void;
  /** Hears of each tap on a tab before that comes to the front. */
  onTabTap?: (id: string) => void;
}

/** The album's pages, which slide sideways under one header. That scrolls away with the one in front. */
export function FeedTab({
  tabType,
  feedsTabItems,
  activeId,
  indicator,
  feedsTabBarBuilder,
  feedsTabViewBuilder,
  onPositionChange,
  onTabTap,
}: FeedTabProps) {
  const statusBar = useRef<HTMLDivElement>(null);
  const pages = useRef<HTMLDivElement>(null);
  const above = useRef<HTMLDivElement>(null);
  const bar = useRef<HTMLDivElement>(null);
  const [slide] = useState(() => new TabSlide(onPositionChange));
  const [header] = useState(
    () =>
      new FeedHeader((offset, height, way) => {
        if (above.current) above.current.style.translate = `0 ${-offset}px`;
        if (statusBar.current) statusBar.current.style.translate = `0 ${-way}px`;
        if (bar.current) bar.current.style.opacity = String(1 - offset / height);
      }),
  );
  const frontId = useChanges(slide, () => slide.frontId);
  const otherId = useChanges(slide, () => slide.otherId);
  const entry = useEntryAnimation();
  const height = tabType === 'Big' ? 132 : 142;

  useLayoutEffect(() => {
    const ids = feedsTabItems.map(({ id }) => id);
    slide.follow(ids, activeId);
  }, [slide, feedsTabItems, activeId]);

  useLayoutEffect(() => {
    header.arrange([frontId, otherId], height, above.current);
  }, [header, frontId, otherId, height]);

  useLayoutEffect(() => {
    const use = new AbortController();
    if (pages.current) followFingers(pages.current, slide, use.signal);
    // A swipe over the tabs moves their bar.
    const keep = (event: Event) => event.stopPropagation();
    header.view.addEventListener('pointerdown', keep, use);
    return () => {
      use.abort();
      slide.dispose();
    };
  }, [slide, header]);

  const refresh = useEffectEvent(async () => {
    await header.scrollToTop();
    const item = feedsTabItems.find(({ id }) => id === slide.frontId);
    if (item?.type === 'family') momentNotifier.requestList(item.id);
  });
  useEffect(() => {
    const endings = [
      eventBus.on('MULTI_TAB_ON_MAIN_PAGE_SELECTED_DOUBLE_TAP', () => refresh()),
      eventBus.on('EVENT_FEED_TAB_ACTION_SCROLL_TOP_REFRESH', () => refresh()),
    ];
    return () => {
      for (const end of endings) end();
    };
  }, []);

  const tabs = useMemo(
    () => feedsTabItems.map((item) => ({ id: item.id, view: feedsTabBarBuilder(item, tabType) })),
    [feedsTabItems, feedsTabBarBuilder, tabType],
  );
  return (
    <div
      className={styles.frame}
      data-entry={entry}
      style={{ '--header-height': `${height}px` } as CSSProperties}
    >
      <div className={styles.statusBar}>
        <div ref={statusBar}>
          <Ground />
        </div>
      </div>
      <div ref={pages} className={styles.pages}>
        <div ref={slide.attach} className={styles.strip}>
          {feedsTabItems.map(({ id }) => (
            <Page key={id} {...{ id, slide, header }} build={feedsTabViewBuilder} />
          ))}
        </div>
        <div ref={above} className={styles.above} />
      </div>
      {createPortal(
        <div className={styles.header}>
          <Ground />
          <div ref={bar}>
            <div className={styles.bar}>
              <ZTabBar
                tabs={tabs}
                slide={slide}
                tabHeight={height - indicatorWeight}
                indicatorWeight={indicatorWeight}
                isScrollable
                indicator={feedsTabItems.length > 1 && indicator}
                onTap={onTabTap}
              />
            </div>
          </div>
        </div>,
        header.view,
      )}
    </div>
  );
}

/** Lies behind the header and the status bar. */
function Ground() {
  const picture = assetUrl('assets/moment_top_bg.png', 'scan_detect');
  return (
    <div className={styles.ground}>
      <img src={picture} alt="" />
    </div>
  );
}

interface PageProps {
  id: string;
  slide: TabSlide;
  header: FeedHeader;
  build: FeedTabProps['feedsTabViewBuilder'];
}

const Page = memo(function Page({ id, slide, ...props }: PageProps) {
  const place = useChanges(slide, () => slide.getPlace(id));
  return (
    <KeptPage place={place}>
      <PageScroller id={id} {...props} />
    </KeptPage>
  );
});

function PageScroller({ id, header, build }: Omit<PageProps, 'slide'>) {
  const view = useRef<HTMLDivElement>(null);
  const box = useRef<HTMLDivElement>(null);
  const [scroller, setScroller] = useState<HTMLElement | null>(null);
  useLayoutEffect(() => {
    setScroller(view.current);
    if (view.current && box.current) return header.addPage(id, view.current, box.current);
  }, [header, id]);
  return (
    <div ref={view} className={styles.scroller}>
      <div className={styles.space}>
        <div ref={box} className={styles.box} />
      </div>
      <div className={styles.page}>{build(id, scroller)}</div>
    </div>
  );
}
