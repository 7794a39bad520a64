import { useEffect, useEffectEvent, useState } from 'react';
import type { FamilyItem } from '../../family/family_item';
import { FamilyModel } from '../../family/family_model';
import { momentNotifier } from '../../moments/engine/moment_notifier';
import type { FeedItem } from '../../moments/feed_item';
import { ULog } from '../../shell/plugins/ulog';
import type { RouteParams } from '../../shell/router/route_tree';
import { PullToRefresh } from '../../toolkit/pull_to_refresh/pull_to_refresh';
import {
  type LoadStatus,
  RefreshController,
} from '../../toolkit/pull_to_refresh/refresh_controller';
import { TitledPage } from '../../ui/widgets/titled_page';
import { findLocalMoments } from './local_moments';
import styles from './moment_gallery.module.css';
import { MomentGalleryContent } from './moment_gallery_content';
import { MomentHistory } from './moment_history';

/** As many moments as the server gives at a time. */
const pageSize = 10;

const log = (text: string) => ULog.i('moment_gallery', text);

/** The moments that the path names, or else those that others have published long after their date. */
export function MomentGallery({ family_id: familyId = '', moment_list: list }: RouteParams) {
  const [scroller, setScroller] = useState<HTMLElement | null>(null);
  const [controller] = useState(() => new RefreshController());
  const [items, setItems] = useState<readonly FeedItem[]>([]);
  const [family, setFamily] = useState<FamilyItem>();

  const loadPage = async () => {
    if (list) {
      const moments = await findLocalMoments(familyId, list.split(','));
      log(`loading local momentlist, data length: ${moments.length}`);
      setItems(moments);
      controller.loadNoData();
      return;
    }
    const page = await MomentHistory.momentHistoryList(familyId, { rank: items.at(-1)?.rank });
    if (!page) {
      controller.loadFailed();
      return;
    }
    log(`loading remote momentlist, response length: ${page.length}`);
    setItems([...items, ...page]);
    if (page.length === pageSize) controller.loadComplete();
    else controller.loadNoData();
  };

  const getData = useEffectEvent(async () => {
    controller.changeFooter('loading');
    try {
      await loadPage();
    } catch (error) {
      // A card that can't be read, or a store that can't be opened.
      reportError(error);
      controller.loadFailed();
    }
  });

  useEffect(() => {
    void FamilyModel.getFamily(familyId).then(setFamily);
    void getData();
  }, [familyId]);

  useEffect(
    () =>
      momentNotifier.subscribe(({ code, data }) => {
        if (code === 17) setItems((items) => items.filter(({ id }) => id !== data.momentId));
        if (code !== 18) return;
        const { feedItem } = data;
        setItems((items) => items.map((item) => (item.id === feedItem.id ? feedItem : item)));
      }),
    [],
  );

  return (
    <TitledPage title="记录列表" content={setScroller}>
      <PullToRefresh
        controller={controller}
        scroller={scroller}
        enablePullDown={false}
        onLoading={() => void getData()}
        footer={(status) => <p className={styles.footer}>{footerTexts[status]}</p>}
      >
        {items.map((item) => (
          <MomentGalleryContent key={item.id} feedItem={item} family={family} />
        ))}
      </PullToRefresh>
    </TitledPage>
  );
}

const footerTexts: Record<LoadStatus, string> = {
  idle: '',
  loading: '正在加载中...',
  failed: '加载失败！点击重试！',
  noMore: '没有更多数据了!',
};
