/*
 * Loads one article through its own store and lays it out with the comments, a bottom bar that
 * depends on the status, and an error tip on failure. The container's pulls don't touch the
 * article: refreshing and loading more are passed to the comment list through its controller. The
 * refresh controller is shared by the container and that list.
 */
import { useEffect, useState } from 'react';
import type { PageParams } from '../shell/router/app_pages';
import { RefreshController } from '../toolkit/pull_to_refresh/refresh_controller';
import { useChanges } from '../toolkit/use_changes';
import { ExtendListController } from '../ui/extend_listview/extend_list_controller';
import { AppTheme } from '../ui/theme/app_theme';
import { ArticleLoadAction, createArticleStore } from './article_store';
import type { CommentItem } from './comments/comment_records';
import { DetailPageBaseContainer } from './container/detail_page_base_container';
import {
  BackBottomBar,
  StremaBottomBar,
  StremaBottomBarContainer,
} from './container/strema_bottom_bar';
import { HTMLContentWidget } from './html/html_content_widget';
import { AuthorBar } from './sections/author_bar';
import { CommentList } from './sections/comment_list';
import { ErrorTip } from './sections/error_tip';
import { PageTitle } from './sections/page_title';
import { ShareBar } from './sections/share_bar';

/** Opens when no other one is asked for. */
const defaultId = '17666474540323656139';

/** All articles have the comments of this one. */
const commentedId = '1234567890';

/** One article, with the comments below it. */
export function ArticlePage({ id: sent }: PageParams<'/flarn/article'>) {
  // The function itself is passed, so React creates the store on mounting and keeps it through
  // later renders. The two controllers below are kept the same way, since their subscribers rely
  // on getting the same object.
  const [store] = useState(createArticleStore);
  const [refreshController] = useState(() => new RefreshController());
  const [commentListController] = useState(() => new ExtendListController<CommentItem>());
  const { status, item } = useChanges(store, () => store.state);
  // With || an empty id falls back as well, not just a missing one.
  const id = sent || defaultId;
  // Another id loads into the same store, and the old article stays in view until the new one
  // replaces it. React takes what dispatch returns as the effect's cleanup, so it has to return
  // nothing.
  useEffect(() => store.dispatch(new ArticleLoadAction(id)), [store, id]);

  return (
    <AppTheme>
      <StremaBottomBarContainer
        bottomBar={
          status === 'loaded' ? (
            <StremaBottomBar showComment showCollect showShare />
          ) : (
            <BackBottomBar />
          )
        }
      >
        <DetailPageBaseContainer
          controller={refreshController}
          onRefresh={() => commentListController.requestRefresh()}
          onLoading={() => commentListController.requestLoad()}
        >
          {item && (
            <>
              <PageTitle title={item.title} />
              <AuthorBar item={item} />
              <HTMLContentWidget item={item} />
              <ShareBar item={item} />
              <CommentList
                itemId={commentedId}
                refreshController={refreshController}
                commentListController={commentListController}
              />
            </>
          )}
          {status === 'fail' && <ErrorTip />}
        </DetailPageBaseContainer>
      </StremaBottomBarContainer>
    </AppTheme>
  );
}
