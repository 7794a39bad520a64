import { PageAlbumStat } from '../../album_state/page_album_stat';
import type { FamilyItem } from '../../family/family_item';
import { MomentFlowGrid } from '../../interactions/media_grid/moment_flow_grid';
import type { FeedItem } from '../../moments/feed_item';
import { BaseMomentContent } from '../../timeline/card/base_moment_content';
import { PageDetailStat } from './page_detail_stat';

interface MomentDetailContentProps {
  moment?: FeedItem;
  userId: string;
  family?: FamilyItem;
}

/** The moment itself. What the user can do with it stands around it. */
export function MomentDetailContent({ moment, userId, family }: MomentDetailContentProps) {
  if (!moment) return null;
  return (
    <BaseMomentContent
      feedItem={moment}
      userId={userId}
      getFamily={() => family}
      maxLines={999}
      hasButtons={false}
      grid={
        <MomentFlowGrid
          familyItem={family}
          feedItem={moment}
          currentUserId={userId}
          needRemindCount={false}
          pageName="detail"
          onMediaTap={({ isVideo }, isMore) =>
            PageAlbumStat.statFeedCardMediaClick(0, moment, family, userId, isVideo, isMore)
          }
        />
      }
      onComment={PageDetailStat.statReplyClick}
    />
  );
}
