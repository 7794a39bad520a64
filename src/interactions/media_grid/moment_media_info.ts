import { findMomentItem } from '../../moments/engine/moment_stores';
import { type FeedImage, type FeedItem, MomentStatus } from '../../moments/feed_item';
import type { MediaItem } from '../../moments/media/media_item';
import { TextureMediaProvider } from '../../moments/media/texture_media_provider';
import { findLocalMedia } from '../../moments/published/find_local_media';
import { UploadState } from '../../platform/host_api/upload_channel';

/** What is known of one photo or video of a moment. */
interface MomentMediaInfo {
  readonly image: FeedImage;
  /** The phone's own copy, while there is one. */
  readonly mediaItem?: MediaItem;
  /** A small picture, of a video its cover. */
  readonly cover: TextureMediaProvider;
  /** Whether there is neither a copy nor a picture on the server. */
  readonly hasNoContent: boolean;
  /** Where the family has no file yet: whether it is still to come. */
  readonly backup: 'done' | 'running' | 'failed';
}

/** Looks up the media at a place of the moment as the server has it. */
export function findMomentMedia(
  feedItem: FeedItem,
  index: number,
  localSize: number,
): MomentMediaInfo | undefined {
  const image = feedItem.thumbnails?.[index];
  if (!image) return undefined;
  const { familyId = '', id = '' } = feedItem;
  const mediaItem = findLocalMedia(findMomentItem(familyId, id), image);
  const { cloudImageUrl } = image;
  return {
    image,
    mediaItem,
    cover: new TextureMediaProvider(mediaItem, cloudImageUrl, { localSize }),
    hasNoContent: !mediaItem && !cloudImageUrl,
    backup: getBackup(feedItem, index, mediaItem),
  };
}

/** Of a file that another phone brings, only the moment knows whether it is still awaited. */
function getBackup(feedItem: FeedItem, index: number, mediaItem: MediaItem | undefined) {
  if (feedItem.hasCloudFileSrc(index)) return 'done';
  const isRunning = mediaItem
    ? mediaItem.uploadInfo?.state !== UploadState.Failed
    : feedItem.status === MomentStatus.preCreated;
  return isRunning ? 'running' : 'failed';
}

/** The id of a tile, and of its page in the viewer. Meanwhile others may give the tile another place. */
export function getHeroTag(pageName: string, { id, thumbnails }: FeedItem, index: number) {
  const { clientId, fid } = thumbnails?.[index] ?? {};
  return [pageName, id, clientId ?? fid ?? index].join('|');
}
