import { device } from '../../platform/device';
import { MediaType } from '../../platform/host_api/gallery_channel';
import { type DataSource, sourceIn } from '../../ui/texture_image/data_source';
import { TextureImageProvider } from '../../ui/texture_image/texture_image_provider';
import type { MediaItem } from './media_item';
import { findThumbnail } from './media_provider';
import { findCloudCopy, findFile } from './open_media';

interface Look {
  /** How wide a file of the phone is drawn, in pixels. */
  localSize?: number;
  /** Keeps a small picture apart from a larger one of the same media. */
  useThumb?: boolean;
}

/** Finds the picture of a media for grids and lists: on the phone, or else the server's copy. */
export class TextureMediaProvider extends TextureImageProvider {
  readonly type = 'network';
  readonly #mediaKey: string | undefined;

  constructor(
    readonly mediaItem: MediaItem | undefined,
    readonly url: string | undefined,
    private readonly look: Look = {},
  ) {
    super();
    this.#mediaKey = mediaItem?.mediaItemKey;
  }

  get textureMediaKey() {
    return this.url || this.#mediaKey;
  }

  get uri() {
    return this.textureMediaKey ?? '';
  }

  get key() {
    return this.#getKey(this.textureMediaKey);
  }

  /** The key until the server had a copy. */
  get #localKey() {
    return this.#getKey(this.#mediaKey);
  }

  #getKey(mediaKey: string | undefined) {
    const { useThumb = false, localSize = -1 } = this.look;
    return [this.type, mediaKey, useThumb, localSize].join(' ');
  }

  /** A photo that has been backed up meanwhile shows as before. */
  override get src() {
    return super.src ?? this.cache.get(this.#localKey)?.src;
  }

  protected override resolveImage() {
    this.cache.rename(this.#localKey, this.key);
    return super.resolveImage();
  }

  async dataSourceFromProvider(signal?: AbortSignal): Promise<DataSource | undefined> {
    const { mediaItem, url } = this;
    const path = mediaItem && (await inLane(() => findOwnPicture(mediaItem), signal));
    if (mediaItem && path) {
      const { localSize = -1 } = this.look;
      return {
        type: 'file',
        uri: `file://${path}`,
        targetWidth: localSize,
        targetHeight: Math.trunc(localSize / mediaItem.ratio),
        blendMode: sourceIn,
      };
    }
    const uri = await findCloudCopy(url);
    return uri === undefined ? undefined : { type: 'network', uri, blendMode: sourceIn };
  }
}

/** The path of what the phone has to show, if there is such a file. */
async function findOwnPicture(media: MediaItem) {
  const isWhole = device.isAndroid && media.mediaType === MediaType.photo;
  if (!isWhole) return findThumbnail(media);
  return (await findFile(media.path)) && media.path;
}

/** So many pictures the phone is asked for at a time. */
const laneCount = 3;
let lane = 0;

/** How long one that doesn't come keeps the others waiting, in milliseconds. */
const patience = 1000;

/**
 * A phone makes one picture after the other. Those that have flown by leave the queue, so that nobody
 * waits for them.
 */
async function inLane<Result>(step: () => Promise<Result>, signal?: AbortSignal) {
  lane = (lane + 1) % laneCount;
  let result: Promise<Result> | undefined;
  await navigator.locks.request(`find picture ${lane}`, { signal }, () => {
    result = step();
    return Promise.race([result, new Promise((resolve) => setTimeout(resolve, patience))]);
  });
  return result;
}
