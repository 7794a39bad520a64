import { useEffect, useState } from 'react';
import { TimeUtils } from '../album/utils/time_utils';
import type { BaseItem } from '../feed/base_item';
import { CardFactory } from '../feed/list/card_factory';
import { FeedController } from '../feed/list/feed_controller';
import { FeedListWrapper } from '../feed/list/feed_list_wrapper';
import type { StickyHeader2SliverListConfig } from '../feed/list/list_config';
import { NetworkErrorWidget } from '../ui/page_states/network_error_widget';
import { PageLoadingWidget } from '../ui/page_states/page_loading_widget';
import { Actions } from './sample';
import { SamplePage } from './sample_page';
import { TimelineCard } from './timeline_card';
import { TimelineLinkBar } from './timeline_link_bar';
import styles from './timeline_page.module.css';
import { findTimeline, type Timeline } from './timeline_request';
import { makeMoments } from './timeline_samples';

/** The moments of the user's first family, day by day. The album itself doesn't show them yet. */
export function TimelinePage() {
  const [timeline, setTimeline] = useState<Timeline>();
  const [scroller, setScroller] = useState<HTMLElement | null>(null);
  useEffect(() => {
    void findTimeline().then(setTimeline);
  }, []);

  return (
    <SamplePage title={timeline?.kidsName ?? '动态'} name="sampletimeline" content={setScroller}>
      {timeline && <Moments timeline={timeline} scroller={scroller} />}
    </SamplePage>
  );
}

interface MomentsProps {
  timeline: Timeline;
  scroller: HTMLElement | null;
}

function Moments({ timeline: { familyId, uid, requestConfig }, scroller }: MomentsProps) {
  const [controller] = useState(() => new FeedController());
  const [listConfig] = useState(() => createListConfig(familyId, controller));
  useEffect(
    () =>
      CardFactory.registCardBuiler2((item) => (
        <TimelineCard item={item} uid={uid} controller={controller} />
      )),
    [uid, controller],
  );
  return (
    <FeedListWrapper
      controller={controller}
      listConfig={listConfig}
      requestConfig={requestConfig}
      scroller={scroller}
    />
  );
}

function createListConfig(id: string, controller: FeedController): StickyHeader2SliverListConfig {
  const reload = () => controller.refreshByCustomParameters({ rank: '0', include_rank: '1' });
  return {
    id,
    resetOnLoadNoData: true,
    loadingWidget: <PageLoadingWidget />,
    errorWidget: (
      <NetworkErrorWidget text="网络出错，点击重新加载" onTap={() => controller.init()} />
    ),
    emptyWidget: <p className={styles.empty}>还没有动态</p>,
    detectScrollType: ['start', 'end'],
    stickyHeaderSize: { height: 58 },
    stickyHeader2Builder: (_index, item, previous) => ({
      groupKey: getDay(item),
      stickHeader: !isSameDay(item, previous) && <h2 className={styles.day}>{getDay(item)}</h2>,
    }),
    separatorBuilder: (_index, item, _previous, next) => (
      <div className={isSameDay(item, next) ? styles.band : styles.line} />
    ),
    headerbuilderDelegate: {
      header: (
        <div className={styles.actions}>
          <Actions
            actions={{
              重新加载: reload,
              清空: () => controller.clean(),
              一百条: () => controller.insertCard(makeMoments(100)),
              一万条: () => controller.insertCard(makeMoments(10_000)),
            }}
          />
        </div>
      ),
      createlinkBar: (ref) => <TimelineLinkBar ref={ref} />,
      createLinkPositionConfig: () => ({ left: 0, top: 17, right: 0 }),
    },
  };
}

function isSameDay({ publishTime = 0 }: BaseItem, other: BaseItem | undefined) {
  return TimeUtils.isSameDayInMillis(publishTime, other?.publishTime ?? 0);
}

const dayFormat = new Intl.DateTimeFormat('zh-CN', { dateStyle: 'long' });

function getDay({ publishTime }: BaseItem) {
  return dayFormat.format(publishTime);
}
