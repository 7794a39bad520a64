import { MomentManager } from '../../moments/engine/moment_manager';
import type { MediaItem } from '../../moments/media/media_item';
import type { MomentItem } from '../../moments/media/moment_item';
import { getMediaKey } from '../../moments/stores/moment_model';

/** Hands the moments of a scan to the backup: the first one at once, then more and more together. */
export class HandOver {
  #queue: MomentItem[] = [];
  #threshold = 1;
  #openCount = 0;

  constructor(
    private readonly familyId: string,
    /** Hears of each hand-over, with the medias that are now in safe hands. */
    private readonly onAnswer: (settled: readonly MediaItem[]) => void,
  ) {}

  /** Whether the backup has answered for all moments. */
  get isDone() {
    return this.#openCount === 0;
  }

  add(moment: MomentItem) {
    this.#openCount++;
    this.#queue.push(moment);
    if (this.#queue.length >= this.#threshold) this.flush();
  }

  flush() {
    const moments = this.#queue;
    this.#queue = [];
    if (moments.length > 0) void this.#send(moments);
  }

  async #send(moments: readonly MomentItem[]) {
    const medias = moments.flatMap((moment) => moment.medias);
    const isKept = await this.#addMoments(moments).catch((error) => {
      reportError(error);
      return false;
    });
    this.#threshold = { 1: 2, 2: 3 }[this.#threshold] ?? 5;
    this.#openCount -= moments.length;
    this.onAnswer(isKept ? medias : []);
  }

  /** Without what the user has published since it was found. */
  async #addMoments(moments: readonly MomentItem[]) {
    const published = MomentManager.findMomentModel(this.familyId);
    for (const moment of moments) {
      moment.medias = moment.medias.filter((media) => !published?.getMediaItem(getMediaKey(media)));
    }
    const left = moments.filter(({ medias }) => medias.length > 0);
    if (left.length === 0) return true;
    return MomentManager.addMomentList(this.familyId, left, { firstAuthScan: true });
  }
}
