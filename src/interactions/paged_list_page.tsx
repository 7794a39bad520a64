import { type ReactNode, useEffect, useEffectEvent, useState } from 'react';
import { PullToRefresh } from '../toolkit/pull_to_refresh/pull_to_refresh';
import { type LoadStatus, RefreshController } from '../toolkit/pull_to_refresh/refresh_controller';
import { TitledPage } from '../ui/widgets/titled_page';

interface PagedListPageProps {
  title: string;
  /** Loads what comes next. An error counts as a failure, too. */
  loadMore: () => Promise<'more' | 'end' | 'failed'>;
  /** Below the last row. */
  endText: string;
  footerClass: string | undefined;
  children: ReactNode;
}

/** A page whose rows come as one scrolls down. */
export function PagedListPage(props: PagedListPageProps) {
  const { title, loadMore, endText, footerClass, children } = props;
  const [scroller, setScroller] = useState<HTMLElement | null>(null);
  const [controller] = useState(() => new RefreshController());

  const load = useEffectEvent(async () => {
    controller.changeFooter('loading');
    const result = await loadMore().catch((error) => {
      reportError(error);
      return 'failed';
    });
    if (result === 'more') controller.loadComplete();
    else if (result === 'end') controller.loadNoData();
    else controller.loadFailed();
  });
  useEffect(() => void load(), []);

  const texts: Record<LoadStatus, string> = {
    idle: '',
    loading: '正在加载中...',
    failed: '加载失败！点击重试！',
    noMore: endText,
  };
  return (
    <TitledPage title={title} content={setScroller}>
      <PullToRefresh
        controller={controller}
        scroller={scroller}
        enablePullDown={false}
        onLoading={() => void load()}
        footer={(status) => <p className={footerClass}>{texts[status]}</p>}
      >
        {children}
      </PullToRefresh>
    </TitledPage>
  );
}
