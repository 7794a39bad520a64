import { useEffect, useState } from 'react';
import type { RequestConfig } from '../request_config';
import type { FeedController } from './feed_controller';
import { FeedList } from './feed_list';
import { FeedListState } from './feed_list_state';
import styles from './feed_list_wrapper.module.css';
import type { AnyListConfig } from './list_config';

interface FeedListWrapperProps {
  listConfig: AnyListConfig;
  requestConfig: RequestConfig;
  /** For a page that commands its list. */
  controller?: FeedController;
  /**
   * What scrolls the list with something above it, null until it is there.
   * Without one the list scrolls by itself, in all the place that it is given.
   */
  scroller?: HTMLElement | null;
}

/** A list of cards that come page by page. It is another list only under another key. */
export function FeedListWrapper(props: FeedListWrapperProps) {
  const { listConfig, requestConfig, controller, scroller } = props;
  const [list] = useState(() => new FeedListState(listConfig, requestConfig));
  const [ownScroller, setOwnScroller] = useState<HTMLElement | null>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the page keeps its controller
  useEffect(() => list.open(controller), [list]);

  if (scroller !== undefined) {
    return <FeedList list={list} config={listConfig} scroller={scroller} />;
  }
  return (
    <div
      ref={setOwnScroller}
      className={styles.scroller}
      style={{ scrollSnapType: 'scrollDirection' in listConfig ? 'y mandatory' : undefined }}
    >
      <FeedList list={list} config={listConfig} scroller={ownScroller} />
    </div>
  );
}
