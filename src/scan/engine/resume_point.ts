import { openMomentModel } from '../../moments/engine/moment_stores';
import type { MediaItem } from '../../moments/media/media_item';
import { scanTimes } from './scan_times';

/** A closed app may have to look at so many medias again. Storing each one would slow the scan down. */
const storeInterval = 32;

/**
 * Remembers up to which media a scan is settled: all before it show no baby, or their moments are in
 * safe hands. There the family's next scan begins, also if the app is closed at any time. The daily
 * scan comes back to those before it, and passes over the ones without a baby.
 */
export class ResumePoint {
  readonly #settled = new Set<MediaItem>();
  #settledCount = 0;
  #storedCount = 0;
  #hasEnded = false;
  #isWhole = false;

  constructor(
    private readonly familyId: string,
    /** Grows while the scan runs. */
    private readonly medias: readonly MediaItem[],
    /** In epoch seconds. */
    private readonly endTime: number,
  ) {}

  /** Notes that the family has been scanned, from that time on. */
  begin(startTime: number) {
    this.#store(startTime);
  }

  settle(medias: readonly MediaItem[]) {
    for (const media of medias) this.#settled.add(media);
    this.#update();
  }

  /** No more medias come. In a whole scan none of its time is left out. */
  end({ isWhole }: { isWhole: boolean }) {
    this.#hasEnded = true;
    this.#isWhole = isWhole;
    this.#update();
  }

  #update() {
    const { medias } = this;
    for (let next = medias[this.#settledCount]; next && this.#settled.has(next); ) {
      this.#settledCount++;
      next = medias[this.#settledCount];
    }
    const isDone = this.#isWhole && this.#settledCount === medias.length;
    const passed = medias.slice(this.#storedCount, this.#settledCount);
    if (!isDone && passed.length < (this.#hasEnded ? 1 : storeInterval)) return;
    this.#storedCount = this.#settledCount;
    void this.#settleBabyless(passed);
    this.#store(isDone ? this.endTime : (passed.at(-1)?.dateAdded ?? 0) / 1000);
  }

  async #settleBabyless(passed: readonly MediaItem[]) {
    const medias = passed.filter(({ isSeen, isBaby }) => isSeen && !isBaby);
    if (medias.length === 0) return;
    const published = await openMomentModel(this.familyId);
    await published.settle(medias);
  }

  /** It only moves back in time: an earlier scan may still be waiting for its moments. */
  #store(time: number) {
    const last = scanTimes.getLastScanStartTime(this.familyId);
    if (last === 0 || time < last) scanTimes.setLastScanStartTime(this.familyId, time);
  }
}
