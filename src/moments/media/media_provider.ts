import { device } from '../../platform/device';
import { MediaType } from '../../platform/host_api/gallery_channel';
import type { ImageSource } from '../../platform/load_image';
import { network } from '../../platform/network';
import { JuxMediaPlugin } from '../../shell/plugins/jux_media_plugin';
import { ImagePicture } from '../../ui/images/image_picture';
import { PictureCache } from '../../ui/images/picture_cache';
import { PictureProvider } from '../../ui/images/picture_provider';
import type { MediaItem } from './media_item';
import { findCloudCopy, findFile } from './open_media';

interface MediaSource {
  mediaItem?: MediaItem;
  /** The server's copy, for when the phone has none. */
  url?: string;
  /** Shows a photo in full size. */
  isOrigin?: boolean;
  /** The size to decode it to. */
  width?: number;
  height?: number;
  scale?: number;
}

/** Photos in full size take much memory. */
const cache = new PictureCache(8);

/** Finds the picture of a media for pages that show one at a time: on the phone, or else the server's. */
export class MediaProvider extends PictureProvider {
  protected readonly cache = cache;

  constructor(private readonly source: MediaSource) {
    super();
  }

  get mediaKey() {
    const { url, mediaItem } = this.source;
    return url || mediaItem?.mediaItemKey;
  }

  get key() {
    const { scale = 1, width, height } = this.source;
    return [this.mediaKey, scale, width, height].join(' ');
  }

  /** An iPhone may have to load its own photo from the cloud first. */
  get isOnlyLocal() {
    return !this.source.url && (device.isAndroid || network.state !== 'none');
  }

  protected createPicture() {
    return new ImagePicture(() => this.open(), this.source.width);
  }

  /** Gives the phone's file, or the address of the server's copy. */
  async open(size?: number): Promise<ImageSource> {
    const { mediaItem, url, isOrigin } = this.source;
    const isWhole = isOrigin && mediaItem?.mediaType === MediaType.photo;
    const path =
      mediaItem && (await (isWhole ? findOriginal(mediaItem) : findThumbnail(mediaItem)));
    const found = (await findFile(path, size)) ?? (await findCloudCopy(url));
    if (!found) throw new Error(`Path: ${JSON.stringify(mediaItem)}, Url: ${url}`);
    return found;
  }
}

// A full phone clears what it has made for the app, so it may have to make that anew.

async function findOriginal(media: MediaItem) {
  if (!device.isIos) return media.path;
  const { originalMediaPath: path, localIdentifier } = media;
  if (!localIdentifier || (await findFile(path))) return path;
  return media.getVideoMediaInICloud();
}

/** The path of the small picture, or the cover of a video. */
export async function findThumbnail(media: MediaItem) {
  // Only the server has it.
  if (media.isEmpty) return undefined;
  const path = media.thumbnailInfo?.thumbnail || (device.isIos ? media.path : undefined);
  if (await findFile(path)) return path;
  return device.isIos ? findIosThumbnail(media) : media.makeThumbnail();
}

/** An iPhone lists its gallery without files, and writes a small picture when it is asked to. */
async function findIosThumbnail({ localIdentifier: imageKey }: MediaItem) {
  if (!imageKey) return undefined;
  return (await JuxMediaPlugin.loadThumbnailMedia({ imageKey }))?.media?.path ?? undefined;
}
