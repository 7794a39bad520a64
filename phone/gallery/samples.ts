/*
 * Makes up the contents of a gallery as an endless stream, from the newest media back into the
 * past. Each outing stands for one day: its number seeds the choice of date, places and series,
 * and each series becomes one or more samples whose own numbers seed their details. The first days
 * come from a fixed table, the later ones from chance. Nothing depends on real chance, so the same
 * start day gives the same media again. A single new child photo is built by the same function as
 * the samples.
 */
import { MediaType } from '../../src/platform/host_api/gallery_channel';
import type { GalleryMedia, Motif, Place } from './gallery_media';
import { Random } from './random';
import { getSeason, type Season } from './season';

const second = 1000;
const minute = 60 * second;
const hour = 60 * minute;
const day = 24 * hour;

const root = '/storage/emulated/0';
export const cameraFolder = `${root}/DCIM/Camera`;

/** What comes later has higher numbers. */
export const lastSampleId = 1_000_000;

/** Photos, or a video, taken one after the other. */
interface Series {
  /**
   * Must be at least 1 for the series to show up, and a video has 1.
   */
  readonly count: number;
  /** Between two of them. Within seconds it is a burst. */
  readonly gap: number;
  /** How long a video is. */
  readonly seconds?: number;
  /**
   * Comes before all other sizes, also before the panorama.
   */
  readonly isSmall?: boolean;
  readonly isPanorama?: boolean;
  /** Stored as the camera was held, with a note how to turn it. */
  readonly isSideways?: boolean;
  /** Otherwise where the day is spent. */
  readonly place?: Place;
}

/** The newest days hold everything that is worth a trial. Their series begin with the last one. */
const trialDays: readonly (readonly Series[])[] = [
  [
    { count: 3, gap: 9 * minute, place: 'home' },
    { count: 1, gap: 0, seconds: 10, place: 'playground' },
    { count: 6, gap: 1.5 * second, place: 'meadow' },
    { count: 1, gap: 4 * minute, place: 'cat', isSideways: true },
    { count: 1, gap: 0, place: 'lake', isPanorama: true },
  ],
  [{ count: 20, gap: 3 * second, place: 'birthday' }],
  [{ count: 10, gap: 40 * minute, place: 'beach' }],
  [
    { count: 2, gap: 6 * minute, place: 'bed' },
    { count: 1, gap: 0, seconds: 2, place: 'bath' },
    { count: 1, gap: 0, seconds: 40, place: 'rain' },
    { count: 1, gap: 0, seconds: 150, place: 'playground' },
  ],
  [
    { count: 1, gap: 0, isSmall: true },
    { count: 1, gap: 0, place: 'screenshot' },
  ],
];

/** What is there to see without a child. */
const sights: readonly Place[] = ['mountains', 'lake', 'city', 'cat', 'dog', 'screenshot'];

/**
 * `home` stands here twice, so it is picked half of the time. The lists of playgrounds are
 * weighted in the same way.
 */
const evenings = ['home', 'home', 'bath', 'bed'] as const;

/** Where children play. */
const playgrounds: Readonly<Record<Season, readonly Place[]>> = {
  winter: ['snow', 'snow', 'meadow', 'playground', 'beach', 'birthday'],
  spring: ['meadow', 'meadow', 'playground', 'rain', 'birthday'],
  summer: ['beach', 'beach', 'meadow', 'playground', 'birthday'],
  autumn: ['meadow', 'meadow', 'playground', 'rain', 'birthday'],
};

/** Most pictures have 2 megapixels. */
const photoSizes = [
  [1632, 1224],
  [1632, 1224],
  [1224, 1632],
  [1224, 1632],
  [1920, 1080],
  [1440, 1440],
] as const;
const largeSize = [4032, 3024] as const;
/**
 * Both sides are below 600, so the test counts it among the pictures that a scan passes over.
 */
const smallSize = [480, 360] as const;
const panoramaSize = [3600, 900] as const;
const screenSize = [1080, 2160] as const;
const videoSizes = [
  [1280, 720],
  [720, 1280],
] as const;

/** What a phone holds when it is first started, the newest first, and as many as somebody reads. */
export function* createSamples(firstStart: number): Generator<GalleryMedia> {
  // Numbers fall as the stream goes back in time, so a higher number means a newer sample.
  let id = lastSampleId;
  // Cut down to the start of the day in UTC, so the hour of the first start changes nothing. The
  // first outing is then a day earlier, which keeps every sample in the past.
  let date = Math.floor(firstStart / day) * day;
  // There is no end, so whoever reads must stop by themselves.
  for (let outing = 0; ; outing++) {
    const random = new Random(outing);
    // The first 20 outings lie on successive days. After that the steps are 1, 2 or 3 days, 1.6 on
    // average.
    date -= day * (outing < 20 ? 1 : random.pick([1, 1, 1, 2, 3]));
    const places = playgrounds[getSeason(date)];
    const dayPlace = random.pick(places);
    // Time runs backwards from noon UTC. Even the longest day of chance, five series with gaps of
    // up to 400 seconds, takes about seven hours, so it stays within its date and the order holds
    // across days.
    let time = date + 12 * hour;
    // The first five outings come from the table. `createDay` draws from the same `random` as the
    // places and times below, so one more draw in it would change the rest of that day.
    for (const series of trialDays[outing] ?? createDay(random)) {
      // Only the first series still finds the time untouched. It is the latest of its day, since
      // time runs backwards.
      const isEvening = time === date + 12 * hour;
      // A series with its own place draws nothing here. Otherwise two of three chances go to the
      // place of the day, and the third to any place of the season.
      const place =
        series.place ??
        random.pick(isEvening ? evenings : [dayPlace, dayPlace, random.pick(places)]);
      // Leaves 10 to 50 minutes before each series, so that two series never merge into one burst.
      time -= Math.round(random.between(10, 50) * minute);
      const firstId = id;
      for (let index = 0; index < series.count; index++) {
        const isBurst = series.gap > 0 && series.gap < 5 * second;
        // A burst shares the number of its first sample as its scene, while any other photo is a
        // scene of its own.
        const scene = isBurst ? firstId : id;
        // One full turn spread over the burst, falling because the newest comes first. With six
        // photos it starts at 2π, is π at the fourth and ends at π / 3 with the oldest.
        const moment = isBurst ? (1 - index / series.count) * 2 * Math.PI : 0;
        yield createSample(id--, time, series, { place, outing, scene, moment });
        time -= series.gap;
      }
    }
  }
}

/** A child in front of the camera, at that time. */
export function createChildPhoto(id: number, time: number): GalleryMedia {
  // The day itself is the seed, so all photos taken on one day in UTC show the same place.
  const outing = Math.floor(time / day);
  const place = new Random(outing).pick(['meadow', 'playground', 'home', 'birthday'] as const);
  const motif = { place, outing, scene: id, moment: 0 };
  // Nobody has edited it yet.
  return { ...createSample(id, time, { count: 1, gap: 0 }, motif), dateModified: time };
}

/**
 * Two to five series: about a tenth are videos of 4 to 60 seconds, a quarter show sights without a
 * child, and the rest leave the place to the caller. A gap below 5 seconds turns a series into a
 * burst.
 */
function createDay(random: Random): Series[] {
  return Array.from({ length: random.count(2, 5) }, () => {
    const chance = random.next();
    const gap = Math.round(random.between(3, 400) * second);
    if (chance < 0.1) return { count: 1, gap, seconds: random.count(4, 60) };
    if (chance < 0.35) return { count: random.count(1, 2), gap, place: random.pick(sights) };
    return { count: random.count(1, 5), gap };
  });
}

/**
 * The number of the sample seeds its details, so the order of the draws matters: a new one in
 * between would change those after it. The size is drawn from the scene instead, which gives all
 * photos of a burst the same one.
 */
function createSample(id: number, time: number, series: Series, motif: Motif): GalleryMedia {
  const random = new Random(id);
  const { place } = motif;
  const { seconds } = series;
  const [width, height] = pickSize(new Random(motif.scene), series, place);
  // The place alone decides this, and with it the folder and the range of the probability. The two
  // ranges, from 0.6 and up to 0.3, leave a gap between them.
  const hasChild = !sights.includes(place);
  const isEdited = random.next() < 0.04;
  const [latitude, longitude] = place === 'beach' ? [18.2, 109.5] : [31.2, 121.4];
  return {
    id,
    path: `${getFolder(place, hasChild)}/${seconds ? `VID_${id}.mp4` : `IMG_${id}.jpg`}`,
    mediaType: seconds ? MediaType.video : MediaType.photo,
    mimeType: seconds ? 'video/mp4' : 'image/jpeg',
    width,
    height,
    dateTaken: time,
    dateAdded: time,
    dateModified: isEdited ? time + hour : time,
    duration: seconds && seconds * second,
    orientation: series.isSideways ? 90 : undefined,
    latitude: latitude + random.between(0, 0.1),
    longitude: longitude + random.between(0, 0.1),
    babyProbability: hasChild ? random.between(0.6, 0.99) : random.between(0.01, 0.3),
    motif,
  };
}

function getFolder(place: Place, hasChild: boolean) {
  if (hasChild) return cameraFolder;
  return place === 'screenshot' ? `${root}/Pictures/Screenshots` : `${root}/DCIM/no_kid`;
}

/**
 * The order of the questions decides when several apply: a small series stays small whatever its
 * place, and a screenshot never gets a camera's size. About one in fifty of the remaining photos
 * is large.
 */
function pickSize(random: Random, { seconds, isSmall, isPanorama }: Series, place: Place) {
  if (isSmall) return smallSize;
  if (isPanorama) return panoramaSize;
  if (place === 'screenshot') return screenSize;
  if (seconds) return random.pick(videoSizes);
  return random.next() < 0.02 ? largeSize : random.pick(photoSizes);
}
