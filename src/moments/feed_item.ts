import { BaseItem, Image, Video } from '../feed/base_item';
import { compareRanks } from '../feed/compare_ranks';
import { MediaType } from '../platform/host_api/gallery_channel';
import { DateUtil } from '../shell/utils/date_util';
import { integer, item, items, record, text } from '../toolkit/record';
import { MediaUrlHelper } from './media/media_url_helper';

/** The picture of one media; of a video its cover. */
export class FeedImage extends record(
  {
    srcFileType: integer('src_file_type'), // a `MediaType`
    fid: text('fid'), // the file's id on the server
    clientId: text('client_id'), // the name that its phone has given the media
  },
  Image,
) {
  get isVideo() {
    return this.srcFileType === MediaType.video;
  }

  /** Its address in the size of a grid's cell, empty while there is no picture to show. */
  get cloudImageUrl() {
    return MediaUrlHelper.checkLegal(this.url) ? MediaUrlHelper.mediumResize(this.url) : '';
  }

  /** The same for the whole screen. */
  get originCloudImageUrl() {
    return MediaUrlHelper.checkLegal(this.url) ? MediaUrlHelper.originResize(this.url) : '';
  }
}

export class FeedVideo extends record(
  {
    fid: text('fid'),
    playUrl: text('play_url'),
    poster: item('poster', () => FeedImage),
    firstFrame: item('first_frame', () => FeedImage),
  },
  Video,
) {}

/** What a saved file's name ends with. Other types are JPEG or MP4. */
const extensions: Record<string, string> = {
  'image/heic': '.heic',
  'image/png': '.png',
  'video/quicktime': '.mov',
};

export const MomentStatus = {
  deleted: 0,
  /** Also its files are all on the server. */
  complete: 1,
  preCreated: 2,
} as const;

/** A moment as the server gives it, for the family's timeline. Its medias go by their place. */
export class FeedItem extends record(
  {
    status: integer('status'), // a `MomentStatus`
    familyId: text('family_id'),
    dataSource: text('data_source'), // the ways that it has come by
    lastInteractionTime: integer('last_interaction_time'),
    thumbnails: items('thumbnails', () => FeedImage), // one for each media
    videos: items('videos', () => FeedVideo), // each with the index of its cover
    revision: text('revision'), // another one after each edit
  },
  BaseItem,
) {
  /** The order of the timeline. */
  static itemCompareTo(this: void, a: BaseItem | undefined, b: BaseItem | undefined) {
    return compareRanks(a?.rank, b?.rank);
  }

  /** The video behind a cover, once the server has it. */
  findVideo(cover: FeedImage) {
    if (!cover.isVideo) return undefined;
    return this.videos?.find((video) => video?.index === cover.index) ?? undefined;
  }

  /** The name under which the phone saves a media, as "IMG_20210503_cd34ef56.png". */
  downloadSrcName(index: number) {
    const image = this.thumbnails?.[index];
    const file = image?.isVideo ? this.findVideo(image) : image;
    const [kind, usual] = image?.isVideo ? ['VID', '.mp4'] : ['IMG', '.jpg'];
    const day = DateUtil.getDateStrByMs(this.publishTime, { format: 'YEAR_MONTH_DAY' }) ?? '';
    const extension = file ? (extensions[file.format ?? ''] ?? usual) : '';
    return `${kind}_${day.replaceAll('-', '')}_${file?.fid?.slice(-8) ?? ''}${extension}`;
  }

  /** Where a media's file lies on the server, empty as long as it is missing. */
  getCloudFileUrl(index: number) {
    const image = this.thumbnails?.[index];
    return (image?.isVideo ? this.findVideo(image)?.playUrl : image?.url) ?? '';
  }

  hasCloudFileSrc(index: number) {
    return Boolean(this.getCloudFileUrl(index));
  }

  /** The picture of a media, of a video its cover. */
  getCloudImageFileUrl(index: number) {
    return this.thumbnails?.[index]?.url ?? '';
  }
}
