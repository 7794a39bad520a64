import { DateItem } from '../../moments/media/date_item';
import type { MediaItem } from '../../moments/media/media_item';
import { MomentItem } from '../../moments/media/moment_item';
import { hasRoom } from '../../scan/engine/moment_groups';
import { TimeUtils } from '../../shell/utils/time_utils';

/** When a chosen media counts as taken. One that tells no time is new. */
const getTime = ({ dateModified, dateAdded }: MediaItem) => dateModified || dateAdded || Date.now();

/** Puts medias into moments, and these into days. */
function groupMedias(medias: readonly MediaItem[]) {
  const dateItems: DateItem[] = [];
  for (const media of medias.toSorted((a, b) => getTime(a) - getTime(b))) {
    insertIntoDateItems(dateItems, media);
  }
  return dateItems;
}

/** Puts a media into the last moment of its day, or into a new one. The oldest come first. */
function insertIntoDateItems(dateItems: DateItem[], media: MediaItem) {
  const time = getTime(media);
  const { moments } = findDay(dateItems, time);
  const medias = moments.at(-1)?.medias;
  const last = medias?.at(-1);
  if (medias && last && hasRoom(medias.length, getTime(last), time)) {
    medias.push(media);
    return;
  }
  const moment = MomentItem.buildMoment(time);
  moment.medias = [media];
  moments.push(moment);
}

function insertMomentInDateList(dateItems: DateItem[], moment: MomentItem) {
  findDay(dateItems, moment.momentTime ?? 0).moments.push(moment);
}

function deleteMomentInDateList(dateItems: DateItem[], moment: MomentItem) {
  const place = dateItems.findIndex(({ moments }) => moments.includes(moment));
  const moments = dateItems[place]?.moments;
  if (!moments) return;
  moments.splice(moments.indexOf(moment), 1);
  if (moments.length === 0) dateItems.splice(place, 1);
}

/** The day of that time, which joins the others if it isn't there yet. */
function findDay(dateItems: DateItem[], time: number) {
  const date = TimeUtils.getDateByTime(time);
  const place = dateItems.findIndex((day) => day.date <= date);
  const known = dateItems[place];
  if (known?.date === date) return known;
  const day = new DateItem(date);
  dateItems.splice(place < 0 ? dateItems.length : place, 0, day);
  return day;
}

/** Moments in their days, the newest day first. */
export const DataHelper = {
  groupMedias,
  insertMomentInDateList,
  deleteMomentInDateList,
};
