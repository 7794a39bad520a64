import { DateItem } from '../../moments/media/date_item';
import type { MediaItem } from '../../moments/media/media_item';
import { MomentItem } from '../../moments/media/moment_item';
import { TimeUtils } from '../../shell/utils/time_utils';

/** A moment takes so many medias of its day, and then only those of the same half hour. */
const looseCount = 9;
const maxCount = 18;

/** Puts medias into moments, and these into days. The newest come first. */
export class MomentGroups {
  readonly dateItems: DateItem[] = [];
  #open: MomentItem | undefined;

  constructor(private readonly familyId: string) {}

  /** Gives the moment before, if the media begins a new one. */
  add(media: MediaItem) {
    if (!media.width) Object.assign(media, { width: 800, height: 1000 });
    const { dateAdded = 0 } = media;
    const day = this.#findDay(TimeUtils.getDateByTime(dateAdded));
    const { medias = [], dateItem } = this.#open ?? {};
    if (dateItem === day && hasRoom(medias.length, medias.at(-1)?.dateAdded ?? 0, dateAdded)) {
      medias.push(media);
      return undefined;
    }
    const complete = this.close();
    const moment = MomentItem.buildMoment(dateAdded);
    Object.assign(moment, { familyId: this.familyId, dateItem: day, medias: [media] });
    day.moments.push(moment);
    this.#open = moment;
    return complete;
  }

  /** Gives the last moment, to which nothing comes any more. */
  close() {
    const moment = this.#open;
    this.#open = undefined;
    return moment;
  }

  #findDay(date: number) {
    const last = this.dateItems.at(-1);
    if (last?.date === date) return last;
    const day = new DateItem(date);
    this.dateItems.push(day);
    return day;
  }
}

/** Whether a moment takes one more media of its day, given the times of its last one and of that. */
export function hasRoom(mediaCount: number, lastTime: number, time: number) {
  if (mediaCount < looseCount) return true;
  return mediaCount < maxCount && TimeUtils.isLessThan30Mins(lastTime, time);
}
