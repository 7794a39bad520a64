import { MediaItem } from '../../moments/media/media_item';
import { getMediaKey } from '../../moments/stores/moment_model';
import { JuxMediaPlugin } from '../../shell/plugins/jux_media_plugin';
import { DetectConfig } from '../detect_config';

interface Selection {
  /** Ends in epoch seconds, both included. The whole gallery has none. */
  readonly startTime?: number;
  readonly endTime?: number;
  /** The folder with the medias. */
  readonly detectPath?: string;
}

/**
 * Reads what the gallery has for scans, the newest first. Photos may come and go meanwhile, so each
 * page goes on from the time of the last media and not from a place in the list.
 */
export class GalleryReader {
  /** The keys of those that have come with the time of the last one. */
  readonly #lastKeys = new Set<string>();
  #lastTime: number | undefined;

  constructor(private readonly selection: Selection) {}

  async count() {
    const answer = await JuxMediaPlugin.getMediasCount(this.#describe());
    if (answer?.result !== 'success') throw new GalleryError(answer);
    return Number(answer.count);
  }

  /** Gives about so many more. There are none behind the last one. */
  async read(count: number) {
    const answer = await JuxMediaPlugin.loadMediasWithOption({
      ...this.#describe(),
      ...(this.#lastTime !== undefined && { startTime: this.#lastTime / 1000 }),
      startIndex: 0,
      expectCount: count + this.#lastKeys.size,
    });
    if (answer?.result !== 'success') throw new GalleryError(answer);
    const medias = (answer.medias ?? [])
      .map((json) => MediaItem.fromJson(json))
      .filter((media) => !this.#lastKeys.has(getKey(media)))
      .sort((a, b) => getTime(b) - getTime(a));
    for (const media of medias) {
      if (getTime(media) !== this.#lastTime) this.#lastKeys.clear();
      this.#lastTime = getTime(media);
      this.#lastKeys.add(getKey(media));
    }
    return medias;
  }

  #describe() {
    const { minWidth, minHeight } = DetectConfig;
    return {
      ...this.selection,
      excludeLike: DetectConfig.getExcludeLike(),
      minWidth,
      minHeight,
    };
  }
}

const getTime = ({ dateAdded = 0 }: MediaItem) => dateAdded;

/** An iPhone may have several of the same name and time. */
const getKey = (media: MediaItem) => media.localIdentifier || getMediaKey(media);

/** The phone doesn't show its photos, at least not now. */
export class GalleryError extends Error {
  override name = 'GalleryError';

  constructor(readonly answer: unknown) {
    super(`The gallery answers ${JSON.stringify(answer)}`);
  }
}
