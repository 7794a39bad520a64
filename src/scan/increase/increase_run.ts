import type { MediaItem } from '../../moments/media/media_item';
import { DetectConfig } from '../detect_config';
import { detectBaby, passAsBaby } from '../engine/detect_baby';
import { getBabyAgeInMediaTakenTime } from '../engine/get_baby_age';
import { WorkTime } from '../engine/work_time';
import type { IncreaseFamily } from './increase_family';
import { increaseLog } from './increase_log';

/** One daily scan, from its first media on. Times are milliseconds. */
export class IncreaseRun {
  /** The media that is looked at next. */
  currentIndex = 0;
  detectCallCount = 0;
  aiBabyCount = 0;
  /** Babies by the rule for bursts. */
  strategyBabyCount = 0;
  detectTimeSum = 0;
  algorithmTimeSum = 0;
  readonly babyAges: readonly number[];
  readonly #workTime = new WorkTime();
  #fastPassCount = 0;

  constructor(
    readonly startTime: number,
    readonly families: readonly IncreaseFamily[],
    readonly medias: readonly MediaItem[],
    private readonly timeLimit: number,
  ) {
    this.babyAges = families.flatMap(({ familyItem }) => familyItem.kidsAgeList);
  }

  /**
   * Looks at one media after the other, until the time is over. Gives false if it was stopped, and fails
   * once the user has logged out.
   */
  async detect(login: AbortSignal, isStopped: () => boolean) {
    for (;;) {
      if (isStopped()) {
        increaseLog.add('识别被外部reset打断');
        return false;
      }
      const media = this.medias[this.currentIndex];
      if (!media || this.#workTime.measure() > this.timeLimit) return true;
      const babyAge = getBabyAgeInMediaTakenTime(media.dateAdded ?? 0, this.babyAges);
      await detectBaby(media, { babyAge });
      login.throwIfAborted();
      this.#count(media);
      if (media.isBaby) {
        if (!(await this.#passBurst(media, login, isStopped))) return false;
      } else {
        this.#take(media);
        this.currentIndex++;
      }
    }
  }

  #count(media: MediaItem) {
    const { babyProd, isBaby, totalCost, decodeCost, detectCost } = media;
    const costs = [totalCost, decodeCost, detectCost].map(Math.trunc);
    const probability = babyProd > 0 ? babyProd.toFixed(2) : 0;
    increaseLog.add(
      `当前索引${this.currentIndex}, 是否宝贝=${isBaby ? '是' : '不是'}, 识别率=${probability}, 耗时情况=${costs}`,
    );
    this.detectTimeSum += totalCost;
    this.algorithmTimeSum += detectCost;
    this.detectCallCount++;
    if (isBaby) this.aiBabyCount++;
  }

  /** Takes a baby, and for babies too the photos that were taken right before it. */
  async #passBurst(first: MediaItem, login: AbortSignal, isStopped: () => boolean) {
    this.#fastPassCount = 0;
    for (let baby = first; ; ) {
      if (isStopped()) {
        increaseLog.add('传染被外部reset打断');
        return false;
      }
      this.#take(baby);
      this.currentIndex++;
      const next = this.medias[this.currentIndex];
      if (!next || !this.#isSameBurst(baby, next)) break;
      this.strategyBabyCount++;
      this.#fastPassCount++;
      increaseLog.add(`当前索引${this.currentIndex}, 传染成功, 当前传染数${this.#fastPassCount}`);
      await passAsBaby(next);
      login.throwIfAborted();
      baby = next;
    }
    increaseLog.add(
      this.#fastPassCount > 0
        ? `传染结束, 总传染数${this.#fastPassCount}`
        : '不满足传染条件, 继续识别',
    );
    return true;
  }

  #take(media: MediaItem) {
    for (const family of this.families) if (family.isNew(media)) void family.take(media);
  }

  #isSameBurst(baby: MediaItem, next: MediaItem) {
    const { fastPassOnCount, fastPassOnTime } = DetectConfig;
    return (
      !baby.isVideo &&
      !next.isVideo &&
      this.#fastPassCount < fastPassOnCount &&
      Math.abs((baby.dateAdded ?? 0) - (next.dateAdded ?? 0)) < fastPassOnTime
    );
  }
}
