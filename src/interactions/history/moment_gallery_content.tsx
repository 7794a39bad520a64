import type { FamilyItem } from '../../family/family_item';
import { DateTitle } from '../../moments/days/date_title';
import { KidsDateInfo } from '../../moments/days/kids_date_info';
import type { FeedItem } from '../../moments/feed_item';
import { MomentFlowGrid } from '../media_grid/moment_flow_grid';
import { historyTaps } from './history_taps';
import styles from './moment_gallery_content.module.css';

interface MomentGalleryContentProps {
  feedItem: FeedItem;
  /** Not known for a family that the user has left. */
  family?: FamilyItem;
}

/** One moment with its day, its text and its photos. */
export function MomentGalleryContent({ feedItem, family }: MomentGalleryContentProps) {
  const { publishTime = 0, content } = feedItem;
  return (
    <article className={styles.card}>
      <div className={styles.day}>
        <DateTitle time={publishTime}>
          {family && <KidsDateInfo time={publishTime} family={family} />}
        </DateTitle>
      </div>
      {content && <p className={styles.text}>{content}</p>}
      <MomentFlowGrid
        familyItem={family}
        feedItem={feedItem}
        currentUserId=""
        needRemindCount
        pageName="flow"
        onMediaTap={(media, isMore) => historyTaps.report?.(feedItem, family, media, isMore)}
      />
    </article>
  );
}
