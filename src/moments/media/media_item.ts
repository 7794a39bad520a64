import { device } from '../../platform/device';
import { MediaType } from '../../platform/host_api/gallery_channel';
import { JuxMediaPlugin } from '../../shell/plugins/jux_media_plugin';
import { item, number, record, text } from '../../toolkit/record';
import { ExifInfo } from './exif_info';
import { getRatio, ThumbnailInfo } from './thumbnail_info';
import { UploadInfo } from './upload_info';

export const ItemViewType = {
  media: 0,
  /** The last cell of an editor's grid, with which the user adds more. */
  addMore: 1,
} as const;

/** A photo or video of the phone's gallery. Times are epoch milliseconds. */
export class MediaItem extends record({
  id: number('id'), // the gallery's, or that of its row in a store
  path: text('path'), // on an iPhone only once the file has been loaded
  width: number('width'),
  height: number('height'),
  size: number('size'),
  dateAdded: number('date_added'), // what counts for days, moments and bursts
  dateModified: number('date_modified'),
  mimeType: text('mime_type'),
  localIdentifier: text('localIdentifier'), // iPhones only
  localIdAndroid: number('localIdAndroid'),
  displayName: text('display_name'),
  mediaType: number('media_type'),
  dateTaken: number('date_taken'),
  orientation: number('orientation'),
  latitude: number('latitude'),
  longitude: number('longitude'),
  duration: number('duration'), // milliseconds
  thumbnailInfo: item('thumbnail_info', () => ThumbnailInfo),
  exifInfo: item('exif_info', () => ExifInfo),
  uploadInfo: item('upload_info', () => UploadInfo),
  clientId: text('client_id'), // tells it apart in its published moment, whatever phone has it
  feedMediaIndex: number('feed_media_index'), // in its published moment; below 0 there is none
  serverIndex: number('server_index'), // the same of one that this phone brings
  sortIndex: number('sort_index'), // in its moment when that was stored
  originalMediaPath: text('originalMediaPath'), // iPhones only: a copy in full size
  uid: text('uid'), // who brings it to its moment. Older apps have stored nobody: then anybody does
}) {
  // What follows is never stored.

  itemViewType: number = ItemViewType.media;
  /** How likely it shows a baby, or below 0 why nobody has looked. */
  babyProd = 0;
  isBaby = false;
  /** Whether the phone has been able to look at it. */
  isSeen = false;
  /** Taken for a baby as it belongs to a burst. */
  isPolicyBaby = false;
  /** Milliseconds, as the two after it. */
  detectCost = 0;
  decodeCost = 0;
  totalCost = 0;
  detectIndex = 0;
  decodeResolution = '';
  detectDetail = '';
  /** Whether an iPhone has answered the request for its small picture. */
  thumbnailLoaded = false;

  get isVideo() {
    return this.mediaType === MediaType.video;
  }

  /** Tells its pictures apart. On an iPhone another one is there once the file has been loaded. */
  get mediaItemKey() {
    if (!device.isIos) return this.path;
    return (this.localIdentifier || (this.path ?? '')) + this.thumbnailLoaded;
  }

  /** Width by height. */
  get ratio() {
    const cover = this.isVideo && this.thumbnailInfo ? getRatio(this.thumbnailInfo) : undefined;
    return cover ?? getRatio(this) ?? 1;
  }

  /** Whether it stands for a media of a published moment. */
  get isEmpty() {
    return (this.feedMediaIndex ?? -1) >= 0;
  }

  /** Whether it is only on this phone. */
  get isNotEmpty() {
    return !this.isEmpty;
  }

  /** The small picture. On Android the gallery makes one when it is first asked for. */
  async initThumbnailInfo() {
    if (device.isAndroid && !this.thumbnailInfo) await this.makeThumbnail();
    return this.thumbnailInfo;
  }

  /** Has Android's gallery make a small picture, and gives its path. */
  async makeThumbnail() {
    const { localIdAndroid, mediaType, path } = this;
    const answer = await JuxMediaPlugin.loadThumbnail(localIdAndroid, mediaType, path);
    if (answer?.result !== 'success') {
      console.info(`create ${path} thumbnail fail: ${JSON.stringify(answer)}`);
      return undefined;
    }
    this.thumbnailInfo = ThumbnailInfo.fromJson(answer);
    return this.thumbnailInfo.thumbnail;
  }

  /** Has an iPhone write a copy in full size, which may have to come from the cloud first. */
  async getVideoMediaInICloud() {
    const { localIdentifier: imageKey } = this;
    const answer = await JuxMediaPlugin.loadOriginalMedia({ imageKey });
    this.originalMediaPath = answer?.media?.path ?? undefined;
    return this.originalMediaPath;
  }

  /** Has an iPhone write a small picture. It is there some time later. */
  async checkLoadThumbnailMedia() {
    if (!device.isIos || this.thumbnailLoaded) return;
    const { localIdentifier: imageKey } = this;
    void JuxMediaPlugin.loadThumbnailMedia({ imageKey }).then((answer) => {
      this.thumbnailLoaded = true;
      const path = answer?.media?.path;
      if (!path) return;
      if (this.mediaType === MediaType.photo) this.path = path;
      else if (this.thumbnailInfo) this.thumbnailInfo.thumbnail = path;
    });
  }
}
