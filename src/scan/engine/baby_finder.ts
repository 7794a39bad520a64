import type { FamilyItem } from '../../family/family_item';
import type { MediaItem } from '../../moments/media/media_item';
import { getMediaKey } from '../../moments/stores/moment_model';
import { MediaType } from '../../platform/host_api/gallery_channel';
import { preferences } from '../../platform/preferences';
import { eventBus } from '../../shell/events/event_bus';
import { DetectConfig } from '../detect_config';
import { detectBaby, passAsBaby } from './detect_baby';
import { getBabyAgeInMediaTakenTime } from './get_baby_age';
import { mediaCache } from './media_cache';
import type { MediaPages } from './media_pages';
import { shouldSkip } from './should_skip';

/** Once the phone has said nothing to so many medias in a row, it won't to the next one either. */
const maxUnanswered = 3;

/** Why nobody has looked at a media: the family has it, or has had to confirm it. */
const knownCode = -1002;

/** Finds out which medias of a scan show a baby. */
export class BabyFinder {
  /** The last ones, in a row. */
  #unanswered: MediaItem[] = [];

  constructor(
    private readonly family: FamilyItem,
    private readonly pages: MediaPages,
    private readonly isKnown: (media: MediaItem) => boolean,
    /** Hears of medias that no scan has to look at again. */
    private readonly onSettled: (medias: readonly MediaItem[]) => void,
  ) {}

  /** Gives each media with its result. Fails when the phone no longer answers. */
  async *lookAtAll() {
    let index = 0;
    let media = await this.pages.get(index);
    while (media) {
      await this.#look(media);
      yield media;
      let next = await this.pages.get(++index);
      for (let passes = 0; next && this.#passesOn(media, next, passes); passes++) {
        this.#takeAnswer(next, await passAsBaby(next));
        yield next;
        media = next;
        next = await this.pages.get(++index);
      }
      media = next;
    }
    this.#settleAnswers();
  }

  async #look(media: MediaItem) {
    eventBus.emit('SDM_EVENT_START_DETECT', media);
    const skipCode = this.isKnown(media) ? knownCode : shouldSkip(media);
    if (skipCode < 0) {
      media.babyProd = skipCode;
      mediaCache.remove(media);
      this.onSettled([media]);
      return;
    }
    const { babyGender, babyAge } = DetectConfig;
    const ages = babyAge.length > 0 ? babyAge : this.family.kidsAgeList;
    const hints = { babyGender, babyAge: getBabyAgeInMediaTakenTime(media.dateAdded ?? 0, ages) };
    this.#takeAnswer(media, await detectBaby(media, hints));
  }

  /** Whether the next photo belongs to a burst with a baby. */
  #passesOn(media: MediaItem, next: MediaItem, passes: number) {
    const { enableFastPassOn, fastPassOnCount, fastPassOnTime } = DetectConfig;
    return (
      enableFastPassOn &&
      media.isBaby &&
      passes <= fastPassOnCount &&
      media.mediaType === MediaType.photo &&
      next.mediaType === MediaType.photo &&
      (media.dateAdded ?? 0) - (next.dateAdded ?? 0) < fastPassOnTime &&
      !this.isKnown(next)
    );
  }

  #takeAnswer(media: MediaItem, isAnswered: boolean) {
    this.#unanswered.push(media);
    if (!isAnswered) {
      if (this.#unanswered.length < maxUnanswered) return;
      this.#failOnce();
    }
    this.#settleAnswers();
  }

  /** The next scan begins at the same medias, and passes over them if they are to blame. */
  #failOnce() {
    const place = `${this.family.familyId}-UnansweredMedia`;
    const [key = ''] = this.#unanswered.map(getMediaKey);
    if (preferences.getString(place) === key) return;
    preferences.set(place, key);
    throw new Error(`The phone doesn't tell what "${key}" and those after it show`);
  }

  /** Those with a baby are settled with their moments. */
  #settleAnswers() {
    this.onSettled(this.#unanswered.filter(({ isBaby }) => !isBaby));
    this.#unanswered = [];
  }
}
