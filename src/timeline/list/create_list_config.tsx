import type { BaseItem } from '../../feed/base_item';
import type { FeedController } from '../../feed/list/feed_controller';
import type { StickyHeader2SliverListConfig } from '../../feed/list/list_config';
import { CommentManager } from '../../interactions/comments/comment_manager';
import { NetworkErrorWidget } from '../../ui/page_states/network_error_widget';
import { PageLoadingWidget } from '../../ui/page_states/page_loading_widget';
import { DelayWidget } from '../../ui/widgets/delay_widget';
import styles from './create_list_config.module.css';
import { DayHeader } from './day_header';
import { EmptyTimeline } from './empty_timeline';
import { HeaderMomentFlow } from './header_moment_flow';
import { ListTopLoading } from './list_top_loading';
import { MomentFooter } from './moment_footer';
import { TimelineCardController } from './timeline_card_controller';

/** What a family's timeline looks like. */
export function createListConfig(
  familyId: string,
  uid: string,
  controller: FeedController,
): StickyHeader2SliverListConfig {
  return {
    id: familyId,
    resetOnLoadNoData: true,
    // What the phone has kept comes sooner.
    loadingWidget: (
      <DelayWidget delay={500}>
        <PageLoadingWidget />
      </DelayWidget>
    ),
    errorWidget: (
      <NetworkErrorWidget text="网络出错，点击重新加载" onTap={() => controller.init()} />
    ),
    emptyWidget: <EmptyTimeline familyId={familyId} />,
    cardController: new TimelineCardController(familyId, uid),
    detectScrollType: ['start', 'end'],
    headerbuilderDelegate: {
      header: <HeaderMomentFlow familyId={familyId} />,
      createlinkBar: (ref) => <ListTopLoading ref={ref} />,
      createLinkPositionConfig: () => ({ left: 0, top: 17, right: 0 }),
    },
    refreshCompletedCallback: () => void CommentManager.getUnreadMsgCount(familyId),
    footer: (status) => <MomentFooter familyId={familyId} status={status} />,
    // Large text needs two lines.
    stickyHeaderSize: { height: 'clamp(58px, 2.9em, 18vw)' },
    stickyHeader2Builder: (_index, item, previous) => ({
      groupKey: getDay(item),
      stickHeader: !isSameDay(item, previous) && (
        <DayHeader familyId={familyId} time={item.publishTime ?? 0} />
      ),
    }),
    separatorBuilder: (_index, item, _previous, next) => (
      <div className={isSameDay(item, next) ? styles.band : styles.line} />
    ),
  };
}

function isSameDay(item: BaseItem, other: BaseItem | undefined) {
  return other !== undefined && getDay(item) === getDay(other);
}

/** As "2021_3_5". */
function getDay({ publishTime = 0 }: BaseItem) {
  const date = new Date(publishTime);
  return [date.getFullYear(), date.getMonth() + 1, date.getDate()].join('_');
}
