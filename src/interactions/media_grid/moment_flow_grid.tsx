import type { FamilyItem } from '../../family/family_item';
import { GridImage } from '../../feed/cards/grid_image';
import type { FeedImage, FeedItem } from '../../moments/feed_item';
import { openedFamilies } from '../../moments/opened_families';
import { useChanges } from '../../toolkit/use_changes';
import { getTileSize } from './image_scale_size';
import styles from './moment_flow_grid.module.css';
import { MomentMedia } from './moment_media';
import { openMomentViewer } from './open_moment_viewer';

interface MomentFlowGridProps {
  /** Whose moment it is, with the user's place in the family. */
  familyItem?: FamilyItem;
  feedItem: FeedItem;
  /** The account of whoever looks, who may change what is their own. */
  currentUserId: string;
  /** Whether the album plays the media at that place. */
  isPlayingFloatingVideo?: (index: number) => boolean;
  /** Asks the album to play the next video. */
  onPlayNext?: () => void;
  /** Shows nine medias at most, and tells how many more there are. */
  needRemindCount: boolean;
  /** Where the grid stands: the same moment may lie on the page below. */
  pageName: 'flow' | 'detail';
  /** For the statistics. `isMore` says that the tile tells how many more medias there are. */
  onMediaTap?: (media: FeedImage, isMore: boolean) => void;
}

/** The photos and videos of a published moment. A tap shows them on the whole screen. */
export function MomentFlowGrid({
  familyItem,
  feedItem,
  currentUserId,
  isPlayingFloatingVideo,
  onPlayNext,
  needRemindCount,
  pageName,
  onMediaTap,
}: MomentFlowGridProps) {
  const count = feedItem.thumbnails?.length ?? 0;
  // Before that the phone doesn't know of its own copies.
  const isOpened = useChanges(openedFamilies, () => openedFamilies.has(feedItem.familyId));
  return (
    <div className={styles.grid}>
      <GridImage
        itemCount={count}
        mainAxisSpacing={5}
        crossAxisSpacing={5}
        columnCount={3}
        itemWidth={getTileWidth(count)}
        maxRowCount={3}
        expand={!needRemindCount}
        itemBuilder={(index, columnCount) => {
          const localSize = getTileSize(columnCount);
          return (
            <MomentMedia
              // Another media in its place doesn't play on.
              key={feedItem.thumbnails?.[index]?.clientId}
              {...{ feedItem, isOpened, index, localSize, needRemindCount, pageName, onPlayNext }}
              playingVideo={isPlayingFloatingVideo?.(index) ?? false}
              onTap={(isMore) => {
                const media = feedItem.thumbnails?.[index];
                if (!media) return;
                openMomentViewer(
                  { familyItem, feedItem, currentUserId, pageName, localSize },
                  index,
                );
                onMediaTap?.(media, isMore);
              }}
            />
          );
        }}
      />
    </div>
  );
}

function getTileWidth(count: number) {
  if (count === 1) return '227px';
  return count === 2 || count === 4 ? 'calc((100vw - 37px) / 2)' : 'calc((100vw - 42px) / 3)';
}
