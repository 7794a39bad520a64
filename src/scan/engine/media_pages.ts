import type { MediaItem } from '../../moments/media/media_item';
import { device } from '../../platform/device';
import { eventBus } from '../../shell/events/event_bus';
import type { GalleryReader } from './gallery_reader';
import { mediaCache } from './media_cache';

const pageSize = 32;

/** The medias of a full scan, as they come page by page. */
export class MediaPages {
  readonly medias: MediaItem[] = [];
  #count = 0;
  #isLoaded = false;
  #page = Promise.resolve();

  constructor(
    private readonly reader: GalleryReader,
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
    this.#count = Math.min(await this.reader.count(), this.maxCount);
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
    // An iPhone lists slowly, so its detection begins with the first few.
    const isLarge = this.medias.length === 0 && device.isAndroid;
    const page = await this.reader.read(isLarge ? this.#count : Math.min(pageSize, this.#count));
    if (this.#isLoaded) return;
    const added = page.slice(0, this.maxCount - this.medias.length);
    this.medias.push(...added);
    mediaCache.add(added);
    this.#isLoaded = added.length === 0 || this.isCapped;
    const skipCount = this.#isLoaded ? Math.max(0, this.#count - this.medias.length) : 0;
    eventBus.emit('SDM_EVENT_END_GET_IMG', { imgCount: added.length, skipCount });
  }
}
