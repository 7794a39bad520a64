import { useEffect, useState } from 'react';
import type { FamilyItem } from '../../family/family_item';
import { FamilyModel } from '../../family/family_model';
import { MomentEvent, momentNotifier } from '../../moments/engine/moment_notifier';
import type { FeedItem } from '../../moments/feed_item';
import { ULog } from '../../shell/plugins/ulog';
import type { PageParams } from '../../shell/router/app_pages';
import { PagedListPage } from '../paged_list_page';
import { findLocalMoments } from './local_moments';
import styles from './moment_gallery.module.css';
import { MomentGalleryContent } from './moment_gallery_content';
import { MomentHistory } from './moment_history';

/** So many moments come at a time. */
const pageSize = 10;

const log = (text: string) => ULog.i('moment_gallery', text);

/** The moments that the path names, or else those that others have published long after their date. */
export function MomentGallery({
  family_id: familyId = '',
  moment_list: list,
}: PageParams<'/flarn/momentGalleryPage'>) {
  const [items, setItems] = useState<readonly FeedItem[]>([]);
  const [family, setFamily] = useState<FamilyItem>();

  const loadMore = async () => {
    if (list) {
      const moments = await findLocalMoments(familyId, list.split(','));
      log(`loading local momentlist, data length: ${moments.length}`);
      setItems(moments);
      return 'end';
    }
    const rank = items.at(-1)?.rank;
    const page = await MomentHistory.momentHistoryList(familyId, { rank, size: pageSize });
    if (!page) return 'failed';
    log(`loading remote momentlist, response length: ${page.length}`);
    setItems([...items, ...page]);
    return page.length === pageSize ? 'more' : 'end';
  };

  useEffect(() => {
    void FamilyModel.getFamily(familyId).then(setFamily);
  }, [familyId]);

  useEffect(
    () =>
      momentNotifier.subscribe(({ code, data }) => {
        if (code === MomentEvent.ON_MOMENT_DELETE) {
          setItems((items) => items.filter(({ id }) => id !== data.momentId));
        }
        if (code !== MomentEvent.ON_MOMENT_EDIT) return;
        const { feedItem } = data;
        setItems((items) => items.map((item) => (item.id === feedItem.id ? feedItem : item)));
      }),
    [],
  );

  return (
    <PagedListPage
      title="记录列表"
      loadMore={loadMore}
      endText="没有更多数据了!"
      footerClass={styles.footer}
    >
      {items.map((item) => (
        <MomentGalleryContent key={item.id} feedItem={item} family={family} />
      ))}
    </PagedListPage>
  );
}
