import { device } from '../../platform/device';
import { UploadState } from '../../platform/host_api/upload_channel';
import type { FeedImage, FeedVideo } from '../feed_item';
import { ItemViewType, MediaItem } from '../media/media_item';
import { ThumbnailInfo } from '../media/thumbnail_info';
import { ThumbnailUploadInfo, UploadInfo } from '../media/upload_info';

interface MediaParts {
  /** The photo, or a video's cover, as the server has it. */
  feedImage?: FeedImage;
  feedVideo?: FeedVideo;
  /** What the phone itself has of the media. */
  mediaItem?: MediaItem;
}

/** One media of a moment under edit: the server's, the phone's own, or both. */
export class FeedMediaWrapper {
  readonly feedImage?: FeedImage;
  readonly feedVideo?: FeedVideo;
  readonly mediaItem?: MediaItem;

  constructor({ feedImage, feedVideo, mediaItem }: MediaParts) {
    this.feedImage = feedImage;
    this.feedVideo = feedVideo;
    this.mediaItem = mediaItem;
  }

  /** Whether the edit has added it. */
  get newAdded() {
    return Boolean(this.#ownMedia && !this.feedImage && !this.feedVideo);
  }

  get mediaType() {
    return this.mediaItem?.mediaType ?? this.feedImage?.srcFileType ?? 0;
  }

  /** Milliseconds. */
  get duration() {
    return this.mediaItem?.duration ?? this.feedVideo?.length ?? 0;
  }

  get itemViewType() {
    return this.mediaItem?.itemViewType ?? ItemViewType.media;
  }

  /** What a video is played from, the phone's own file if there is one. */
  get videoPlayUrl() {
    const { originalMediaPath, path } = this.#ownMedia ?? {};
    return originalMediaPath || (!device.isIos && path) || (this.feedVideo?.playUrl ?? '');
  }

  get originCloudImageUrl() {
    return this.feedImage?.originCloudImageUrl ?? '';
  }

  get cloudImageUrl() {
    return this.feedImage?.cloudImageUrl ?? '';
  }

  /** Whether there is nothing to show. */
  get noContent() {
    return !this.cloudImageUrl && !this.mediaItem;
  }

  get #ownMedia() {
    return this.mediaItem?.isNotEmpty ? this.mediaItem : undefined;
  }

  /** The media for the phone's copy of the moment. One of another phone gets a record that stands for it. */
  buildLocalMediaRecord() {
    if (this.#ownMedia) return this.#ownMedia;
    const { feedImage: image, feedVideo: video } = this;
    const { url, width, height, format } = image ?? {};
    const media = MediaItem.of({
      clientId: image?.clientId,
      feedMediaIndex: image?.index,
      mediaType: image?.srcFileType,
      thumbnailInfo: ThumbnailInfo.of({ thumbnail: url, width, height, format }),
    });
    const file = image?.isVideo ? video : image;
    if (!file) return media;
    return Object.assign(media, {
      width: file.width,
      height: file.height,
      mimeType: file.format,
      duration: video?.length,
      uploadInfo: UploadInfo.of({
        ...describeFile(file),
        format: file.format,
        thumbnailUploadInfo: video && ThumbnailUploadInfo.of(describeFile(image)),
      }),
    });
  }
}

/** A file that no record of this phone uploads. */
function describeFile({ fid = '' }: { fid?: string } = {}) {
  return { recordId: '', fid, state: fid ? UploadState.Uploaded : UploadState.Failed };
}
