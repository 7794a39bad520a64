/*
 * Puts a list's cards on the page together with pulling, loading states and the tracking of which
 * cards are in sight. Items and state come from the list's store, and what the user does goes back
 * to it as actions: a pull fetches through `list.run`, while loading more and a retry dispatch
 * directly. The context hands list and scroller to the cards. If the config has a header delegate,
 * its link bar takes the place of the refresh header and is driven through a ref.
 */
import { useEffect, useMemo, useRef } from 'react';
import { ExposeChecker } from '../../telemetry/exposure/expose_checker';
import { PullToRefresh } from '../../toolkit/pull_to_refresh/pull_to_refresh';
import type { RefreshHeader } from '../../toolkit/pull_to_refresh/refresh_header';
import { useChanges } from '../../toolkit/use_changes';
import { CenterTextEmptyPage } from '../../ui/page_states/center_text_empty_page';
import { LoadingContainer } from '../../ui/page_states/loading_container';
import {
  FetchNewAction,
  InitDataAction,
  LoadMoreAction,
  ScrollAction,
} from '../store/feed_actions';
import styles from './feed_list.module.css';
import { FeedListContext } from './feed_list_context';
import type { FeedListState } from './feed_list_state';
import { FeedRows } from './feed_rows';
import type { AnyListConfig, LinkBar } from './list_config';
import { useListPlace } from './use_list_place';

interface FeedListProps {
  list: FeedListState;
  config: AnyListConfig;
  /**
   * Null while there is no element yet; until then no rows are rendered and scrolling isn't
   * followed.
   */
  scroller: HTMLElement | null;
}

/** What a scroller shows of a list: its cards, or why there are none. */
export function FeedList({ list, config, scroller }: FeedListProps) {
  const { store, refreshController, loadingController } = list;
  const items = useChanges(store, () => store.state.items);
  const initState = useChanges(store, () => store.state.initState);
  const isEmpty = items.length === 0;
  // An empty list can't be pulled up unless the config allows it. `enablePullUp: false` still wins
  // over both.
  const canLoadMore = !isEmpty || config.enablePullUpWhenEmpty === true;
  const content = useRef<HTMLDivElement>(null);
  const { top, room } = useListPlace(scroller, content);
  // Only some kinds of config have this key, and the `in` check narrows the type to them.
  const delegate = 'headerbuilderDelegate' in config ? config.headerbuilderDelegate : undefined;
  // The config's own widget goes first. The standard text appears only with a delegate; other
  // lists stay blank when empty.
  const empty = config.emptyWidget ?? (delegate && <CenterTextEmptyPage text="数据都去哪儿了" />);
  const linkBar = useRef<LinkBar>(null);
  // Made once, so that the header stays the same object across renders. It gets the ref, not the
  // bar, because the bar is filled in only after rendering.
  const linkHeader = useMemo(() => createLinkHeader(linkBar), []);

  useEffect(() => {
    if (!scroller) return;
    // True down to and including `top`: with a `top` of 120, a scroll position of 120 still counts
    // as being at the top, 121 doesn't.
    const follow = () => store.dispatch(new ScrollAction(scroller.scrollTop <= top));
    // Tells the store the position at once, as no scroll event comes before the first movement. It
    // runs again when `top` changes, since the same position may then mean something else.
    follow();
    // A passive listener can't hold up scrolling.
    scroller.addEventListener('scroll', follow, { passive: true });
    return () => scroller.removeEventListener('scroll', follow);
  }, [store, scroller, top]);

  // The context value and the viewport are memoized, as a new object on each render would make
  // every reader of the context render again.
  return (
    <FeedListContext value={useMemo(() => ({ list, scroller }), [list, scroller])}>
      <ExposeChecker
        viewport={useMemo(() => ({ current: scroller }), [scroller])}
        ratio={config.ratio}
        disappearRatio={config.disappearRatio ?? 0.5}
        detectScrollType={config.detectScrollType ?? ['update']}
        repeat
      >
        {delegate && (
          <div className={styles.linkBar}>
            <div className={styles.placed} style={delegate.createLinkPositionConfig()}>
              {delegate.createlinkBar(linkBar)}
            </div>
          </div>
        )}
        <PullToRefresh
          controller={refreshController}
          scroller={scroller}
          header={delegate ? linkHeader : config.header}
          footer={config.footer}
          maxOverScrollExtent={'maxOverScrollExtent' in config ? config.maxOverScrollExtent : 100}
          enablePullDown={config.enablePullDown}
          enablePullUp={canLoadMore && config.enablePullUp !== false}
          onRefresh={() => list.run(() => store.dispatch(new FetchNewAction()))}
          onLoading={() => store.dispatch(new LoadMoreAction())}
        >
          <div className={styles.frame}>
            {delegate?.createBackground && (
              <div
                className={styles.background}
                style={delegate.createBackgroundPositionConfig?.()}
              >
                {delegate.createBackground()}
              </div>
            )}
            <div>{delegate?.header}</div>
            <LoadingContainer
              loadingController={loadingController}
              loading={config.loadingWidget}
              error={config.errorWidget}
              retryTap={() => store.dispatch(new InitDataAction())}
            >
              <div
                ref={content}
                className={isEmpty ? styles.empty : undefined}
                style={{ minHeight: isEmpty ? room : undefined }}
              >
                {!isEmpty && scroller && (
                  <FeedRows
                    list={list}
                    config={config}
                    items={items}
                    scroller={scroller}
                    top={top}
                    room={room}
                  />
                )}
                {isEmpty && (initState === 'empty' || initState === 'loaded') && empty}
              </div>
            </LoadingContainer>
          </div>
        </PullToRefresh>
      </ExposeChecker>
    </FeedListContext>
  );
}

/** Shows nothing itself, and hands on what it hears. */
function createLinkHeader(linkBar: { readonly current: LinkBar | null }): RefreshHeader {
  // Takes no height of its own, because the link bar is placed outside the pulled content.
  return {
    height: 0,
    completeDuration: 200,
    // The bar is looked up at each call, and both it and its methods may be absent; the call then
    // does nothing.
    onOffsetChange: (offset) => linkBar.current?.onOffsetChange?.(offset),
    onModeChange: (status) => linkBar.current?.onModeChange?.(status),
    // Being async, this gives a promise even if the bar has no such method; it then resolves at
    // once and holds up nothing.
    readyToRefresh: async () => linkBar.current?.readyToRefresh?.(),
    endRefresh: async () => linkBar.current?.endRefresh?.(),
    resetValue: () => linkBar.current?.resetValue?.(),
  };
}
