import { MediaItem } from '../../moments/media/media_item';
import { ChangeNotifier } from '../../platform/change_notifier';
import type { MediaType } from '../../platform/host_api/gallery_channel';
import { JuxMediaPlugin } from '../../shell/plugins/jux_media_plugin';

interface GalleryState {
  readonly status: 'loading' | 'failed' | 'ready';
  /** How many the phone has. */
  readonly total: number;
  /** Those that are here, the newest first. */
  readonly medias: readonly MediaItem[];
}

const batchSize = 80;

/** More are asked for when fewer lie ahead of what the user sees. */
const reserve = 60;

/** The phone's photos and videos for a page that shows them all. They come as the user goes on. */
export class GalleryMedias extends ChangeNotifier<void> {
  #state: GalleryState = { status: 'loading', total: 0, medias: [] };
  /** How many the phone has given, with those that nobody can open. */
  #readCount = 0;
  #isLoading = false;
  /** The last place that the user was seen at. */
  #place = 0;

  /** Takes those of some kinds only, if told. */
  constructor(private readonly mediaTypes?: MediaType[]) {
    super();
  }

  get state() {
    return this.#state;
  }

  /** Begins, also anew after a failure. */
  async load() {
    this.#change({ status: 'loading' });
    const { mediaTypes } = this;
    const answer = await JuxMediaPlugin.getMediasCount({ mediaTypes }).catch(reportError);
    if (answer?.result !== 'success') {
      this.#change({ status: 'failed' });
      return;
    }
    const total = Number(answer.count);
    this.#change(total > 0 ? { total } : { total: 0, status: 'ready' });
    await this.showPlace(0);
  }

  /** Loads what the user will soon need there. After a failure the next call tries again. */
  async showPlace(place: number) {
    this.#place = place;
    const { total, medias } = this.#state;
    if (this.#isLoading || this.#readCount >= total || medias.length - place >= reserve) return;
    this.#isLoading = true;
    const hasMore = await this.#loadBatch().catch(reportError);
    this.#isLoading = false;
    if (hasMore) await this.showPlace(this.#place);
    else if (this.#state.status === 'loading') this.#change({ status: 'failed' });
  }

  /** Tells whether there may be more. */
  async #loadBatch() {
    const answer = await JuxMediaPlugin.loadRecentMedias({
      index: this.#readCount,
      maxCount: batchSize,
      mediaTypes: this.mediaTypes,
    });
    if (!answer?.result || !answer.medias) return false;
    const found = answer.medias.map((json) => MediaItem.fromJson(json));
    this.#readCount += found.length;
    const medias = this.#state.medias.concat(
      found.filter(({ path, localIdentifier }) => path || localIdentifier),
    );
    const isEnd = found.length === 0 || this.#readCount >= this.#state.total;
    this.#change({ status: 'ready', medias, ...(isEnd && { total: medias.length }) });
    return !isEnd;
  }

  #change(state: Partial<GalleryState>) {
    this.#state = { ...this.#state, ...state };
    this.notify();
  }
}
