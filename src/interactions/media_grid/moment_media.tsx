import { useEffect, useState } from 'react';
import { MomentEvent, momentNotifier } from '../../moments/engine/moment_notifier';
import type { FeedItem } from '../../moments/feed_item';
import { DeviceUtil } from '../../shell/utils/device_util';
import { TextureImage } from '../../ui/texture_image/texture_image';
import { Toast } from '../../ui/toast/toast';
import { GalleryThumbnailWidget } from '../viewer/gallery_thumbnail_widget';
import { getMediaLabel } from '../viewer/get_media_label';
import { MediaRemainCount } from './media_remain_count';
import styles from './moment_media.module.css';
import { findMomentMedia, getHeroTag } from './moment_media_info';
import { MomentVideo } from './moment_video';
import { NoContentMediaWidget } from './no_content_media_widget';
import { VideoBottomDuration } from './video_bottom_duration';

interface MomentMediaProps {
  feedItem: FeedItem;
  /** Whether it is known by now which medias the phone has itself. */
  isOpened: boolean;
  /** Its place in the moment. */
  index: number;
  /** `isMore` says that the tile tells how many more there are. */
  onTap: (isMore: boolean) => void;
  /** How wide the phone's own copy is drawn, in pixels. */
  localSize: number;
  /** Whether the ninth tile tells how many more there are. */
  needRemindCount: boolean;
  pageName: string;
  /** Whether the album plays this media when the tile first shows. */
  playingVideo?: boolean;
  /** Without it, as on the pages above the album, no video plays by itself. */
  onPlayNext?: () => void;
}

const lastTile = 8;

/** One photo or video of a published moment. */
export function MomentMedia({
  feedItem,
  isOpened,
  index,
  onTap,
  localSize,
  needRemindCount,
  pageName,
  playingVideo = false,
  onPlayNext,
}: MomentMediaProps) {
  const isPlaying = usePlaying(feedItem.id, index, playingVideo) && onPlayNext !== undefined;
  const media = findMomentMedia(feedItem, index, localSize);
  if (!media) return null;
  const { image, mediaItem, cover, hasNoContent, backup } = media;
  const video = feedItem.findVideo(image);
  const count = feedItem.thumbnails?.length ?? 0;
  const hasMore = needRemindCount && index === lastTile && count > lastTile + 1;
  const url = video?.playUrl ?? '';
  const canPlay = isPlaying && (url || mediaItem?.localIdentifier);

  const open = () => {
    if (!hasNoContent) onTap(hasMore);
    else if (backup === 'running') Toast.show('文件备份中');
    else Toast.show('文件备份失败，建议从本地重新备份');
  };

  return (
    <div className={styles.tile} style={{ borderRadius: count === 1 ? 8 : 4 }}>
      <GalleryThumbnailWidget
        heroTag={getHeroTag(pageName, feedItem, index)}
        label={getMediaLabel(index, image.isVideo)}
        onTap={open}
      >
        {!hasNoContent && <TextureImage provider={cover} fit="cover" />}
        {hasNoContent && isOpened && <NoContentMediaWidget />}
      </GalleryThumbnailWidget>
      {canPlay && (
        <div className={styles.video}>
          <MomentVideo
            url={url}
            localMedia={mediaItem}
            momentId={feedItem.id}
            onPlayNext={onPlayNext}
          />
        </div>
      )}
      {hasMore && <MediaRemainCount count={count - lastTile - 1} />}
      {image.isVideo && !hasMore && !isPlaying && (
        <VideoBottomDuration duration={video?.length || (mediaItem?.duration ?? 0)} />
      )}
    </div>
  );
}

/** Follows which video the album plays. A like replaces the moment, but not its id. */
function usePlaying(momentId: string | undefined, index: number, isPlayingFirst: boolean) {
  const [isPlaying, setPlaying] = useState(isPlayingFirst);
  useEffect(() => {
    if (DeviceUtil.isLowDevice()) return;
    return momentNotifier.subscribe(({ code, data }) => {
      if (code !== MomentEvent.ON_VIDEO_ITEM_SHOW_AUTO_PLAY) return;
      setPlaying(data.feedItem.id === momentId && data.feedItemIndex === index);
    });
  }, [momentId, index]);
  return isPlaying;
}
