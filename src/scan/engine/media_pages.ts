import { MediaItem } from '../../moments/media/media_item';
import { getMediaKey } from '../../moments/stores/moment_model';
import { device } from '../../platform/device';
import { eventBus } from '../../shell/events/event_bus';
import { JuxMediaPlugin } from '../../shell/plugins/jux_media_plugin';
import { DetectConfig } from '../detect_config';
import { mediaCache } from './media_cache';

const pageSize = 32;

/** Ends in epoch seconds, both included. The whole gallery has none. */
interface TimeWindow {
  readonly startTime?: number;
  readonly endTime?: number;
}

/**
 * The gallery's medias of a time, newest first, as they come page by page. Photos may come and go
 * meanwhile, so each page goes on from the last media and not from a place in the list.
 */
export class MediaPages {
  readonly medias: MediaItem[] = [];
  readonly #keys = new Set<string>();
  #count = 0;
  #isLoaded = false;
  #page = Promise.resolve();

  constructor(
    private readonly window: TimeWindow,
    private readonly maxCount: number,
  ) {}

  /** How many medias there are, as far as is known. */
  get total() {
    return this.#isLoaded ? this.medias.length : Math.max(this.#count, this.medias.length);
  }

  /** Whether there may be more than a scan takes. */
  get isCapped() {
    return this.medias.length >= this.maxCount;
  }

  /** Gives the `total`. */
  async count() {
    const answer = await JuxMediaPlugin.getMediasCount(this.#describe());
    if (answer?.result !== 'success') throw new GalleryError(answer);
    this.#count = Math.min(Number(answer.count), this.maxCount);
    return this.#count;
  }

  /** Loads all pages, ahead of those who ask for their medias. To be called once they are counted. */
  async load() {
    while (!this.#isLoaded) {
      this.#page = this.#loadPage();
      await this.#page;
    }
  }

  /** Waits for the media's page. There is none behind the last media. */
  async get(index: number) {
    while (index >= this.medias.length && !this.#isLoaded) await this.#page;
    return this.medias[index];
  }

  /** Nobody needs the rest. */
  stop() {
    this.#isLoaded = true;
  }

  async #loadPage() {
    eventBus.emit('SDM_EVENT_START_GET_IMG');
    const answer = await JuxMediaPlugin.loadMediasWithOption({
      ...this.#describe(),
      ...this.#describeNext(),
      startIndex: 0,
    });
    if (this.#isLoaded) return;
    if (answer?.result !== 'success') throw new GalleryError(answer);
    const added = (answer.medias ?? [])
      .map((json) => MediaItem.fromJson(json))
      .filter((media) => !this.#keys.has(getMediaKey(media)))
      .sort((a, b) => getTime(b) - getTime(a))
      .slice(0, this.maxCount - this.medias.length);
    for (const media of added) this.#keys.add(getMediaKey(media));
    this.medias.push(...added);
    mediaCache.add(added);
    this.#isLoaded = added.length === 0 || this.isCapped;
    const skipCount = this.#isLoaded ? Math.max(0, this.#count - this.medias.length) : 0;
    eventBus.emit('SDM_EVENT_END_GET_IMG', { imgCount: added.length, skipCount });
  }

  #describe() {
    const { customDetectPath: detectPath, minWidth, minHeight } = DetectConfig;
    return {
      ...this.window,
      detectPath,
      excludeLike: DetectConfig.getExcludeLike(),
      minWidth,
      minHeight,
    };
  }

  /** An iPhone lists slowly, so its detection begins with the first few. */
  #describeNext() {
    const last = this.medias.at(-1);
    if (!last) return { expectCount: device.isIos ? Math.min(pageSize, this.#count) : this.#count };
    const time = getTime(last);
    const known = this.medias.filter((media) => getTime(media) === time);
    return { startTime: time / 1000, expectCount: pageSize + known.length };
  }
}

const getTime = ({ dateAdded = 0 }: MediaItem) => dateAdded;

/** The phone doesn't show its photos, at least not now. */
class GalleryError extends Error {
  override name = 'GalleryError';

  constructor(answer: unknown) {
    super(`The gallery answers ${JSON.stringify(answer)}`);
  }
}
