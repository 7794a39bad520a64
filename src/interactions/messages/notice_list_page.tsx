/*
 * Keeps the notices loaded so far and gives `PagedListPage` a `loadMore` whose result tells it
 * whether the load failed, more can follow or the end is reached. The list itself is the cursor,
 * so no page number is kept.
 */
import { useState } from 'react';
import type { PageParams } from '../../shell/router/app_pages';
import { appRouter } from '../../shell/router/router';
import { CommentFetcher, type CommentListPage } from '../comments/comment_fetcher';
import { CommentManager } from '../comments/comment_manager';
import { PagedListPage } from '../paged_list_page';
import { NoticeListItem } from './notice_list_item';
import styles from './notice_list_page.module.css';

type Notices = CommentListPage['notices'];

const pageSize = 8;

/** Who has liked or commented what the user has published in a family, or answered a comment. */
export function NoticeListPage({ familyId = '' }: PageParams<'/flarn/noticeListPage'>) {
  const [notices, setNotices] = useState<Notices>([]);

  const loadMore = async () => {
    // Undefined while the list is empty, which asks for the first page. After positions 20 to 13
    // it is 13.
    const pos = notices.at(-1)?.pos;
    const page = await CommentFetcher.unreadMsg(familyId, pos, pageSize);
    // The list stays as it is, so another try asks for the same position.
    if (!page) return 'failed';
    setNotices([...notices, ...page.notices]);
    // The server has counted all as read with the first page.
    if (pos === undefined) void CommentManager.getUnreadMsgCount(familyId);
    return page.meta.isFinish ? 'end' : 'more';
  };

  return (
    <PagedListPage
      title="消息"
      loadMore={loadMore}
      endText="没有更多数据了..."
      footerClass={styles.footer}
    >
      {notices.map((notice) => (
        <NoticeListItem
          key={notice.pos}
          notice={notice}
          onTap={() => openMoment(familyId, notice)}
        />
      ))}
    </PagedListPage>
  );
}

/**
 * The notice's `itemId` goes along as the comment's id, and a missing id is passed as an empty
 * string.
 */
function openMoment(familyId: string, { momentId = '', itemId = '' }: Notices[number]) {
  appRouter.pushWithParams('/flarn/momentDetailPage', {
    momentid: momentId,
    commentId: itemId,
    familyid: familyId,
  });
}
