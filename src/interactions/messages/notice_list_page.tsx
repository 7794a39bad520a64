import { useEffect, useEffectEvent, useState } from 'react';
import type { RouteParams } from '../../shell/router/route_tree';
import { appRouter } from '../../shell/router/router';
import { PullToRefresh } from '../../toolkit/pull_to_refresh/pull_to_refresh';
import {
  type LoadStatus,
  RefreshController,
} from '../../toolkit/pull_to_refresh/refresh_controller';
import { TitledPage } from '../../ui/widgets/titled_page';
import { CommentFetcher, type CommentListPage } from '../comments/comment_fetcher';
import { CommentManager } from '../comments/comment_manager';
import { NoticeListItem } from './notice_list_item';
import styles from './notice_list_page.module.css';

type Notices = CommentListPage['notices'];

const pageSize = 8;

/** Who has liked or commented what the user has published in a family, or answered a comment. */
export function NoticeListPage({ familyId = '' }: RouteParams) {
  const [scroller, setScroller] = useState<HTMLElement | null>(null);
  const [controller] = useState(() => new RefreshController());
  const [notices, setNotices] = useState<Notices>([]);

  const loadPage = async () => {
    const pos = notices.at(-1)?.pos;
    const page = await CommentFetcher.unreadMsg(familyId, pos, pageSize);
    if (!page) {
      controller.loadFailed();
      return;
    }
    setNotices([...notices, ...page.notices]);
    if (page.meta.isFinish) controller.loadNoData();
    else controller.loadComplete();
    // The server has counted all as read with the first page.
    if (pos === undefined) void CommentManager.getUnreadMsgCount(familyId);
  };

  const getData = useEffectEvent(async () => {
    controller.changeFooter('loading');
    try {
      await loadPage();
    } catch (error) {
      // A notice that can't be read.
      reportError(error);
      controller.loadFailed();
    }
  });

  useEffect(() => void getData(), []);

  return (
    <TitledPage title="消息" content={setScroller}>
      <PullToRefresh
        controller={controller}
        scroller={scroller}
        enablePullDown={false}
        onLoading={() => void getData()}
        footer={(status) => <p className={styles.footer}>{footerTexts[status]}</p>}
      >
        {notices.map((notice) => (
          <NoticeListItem
            key={notice.pos}
            notice={notice}
            onTap={() => openMoment(familyId, notice)}
          />
        ))}
      </PullToRefresh>
    </TitledPage>
  );
}

function openMoment(familyId: string, { momentId = '', itemId = '' }: Notices[number]) {
  appRouter.pushWithParams('/flarn/momentDetailPage', {
    momentid: momentId,
    commentId: itemId,
    familyid: familyId,
  });
}

const footerTexts: Record<LoadStatus, string> = {
  idle: '',
  loading: '正在加载中...',
  failed: '加载失败！点击重试！',
  noMore: '没有更多数据了...',
};
