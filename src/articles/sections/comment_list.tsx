import { useEffect } from 'react';
import type { RefreshController } from '../../toolkit/pull_to_refresh/refresh_controller';
import type {
  ExtendListController,
  ExtendListStatus,
} from '../../ui/extend_listview/extend_list_controller';
import { CommentListWidget } from '../comments/comment_list_widget';
import type { CommentItem } from '../comments/comment_records';

interface CommentListProps {
  itemId: string;
  refreshController: RefreshController;
  commentListController: ExtendListController<CommentItem>;
}

/** The comments at the end of a page, which asks for more of them as it is pulled up. */
export function CommentList({
  itemId,
  refreshController,
  commentListController,
}: CommentListProps) {
  useEffect(
    () =>
      commentListController.subscribe(() =>
        tellFooter(refreshController, commentListController.status),
      ),
    [refreshController, commentListController],
  );
  return <CommentListWidget itemId={itemId} controller={commentListController} />;
}

function tellFooter(footer: RefreshController, status: ExtendListStatus | undefined) {
  switch (status) {
    case 'loading':
      if (footer.footerStatus === 'noMore') footer.changeFooter('idle');
      return;
    case 'noMore':
      footer.loadNoData();
      return;
    case 'loaded':
    case 'loadFail':
    case 'empty':
    case 'initLoadFail':
      // After a failure the next pull tries again: nobody sees the footer, or could tap it.
      footer.loadComplete();
  }
}
