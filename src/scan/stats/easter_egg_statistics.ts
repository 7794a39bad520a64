import type { MediaItem } from '../../moments/media/media_item';
import { eventBus } from '../../shell/events/event_bus';
import { writeReport } from './detection_report';
import { MediaStatisticsItem } from './media_statistics_item';

/** Seconds from a time to now. */
const getCost = (since: number) => (Date.now() - since) / 1000;

const zeros = {
  /** Media that the gallery has listed. */
  imgTotalCount: 0,
  getImgTotalCost: 0,
  /** Media that went through the detection. */
  detectTotalCount: 0,
  /** From each start of a detection to its result. */
  detectTotalCost: 0,
  /** The part of the model alone. */
  kpxTotalCost: 0,
  /** Babies that the model has found. */
  babyCount: 0,
  /** Babies by the rule for bursts. */
  babyPoliceCount: 0,
  detectIsBabyTotalCount: 0,
  /** Media outside of the folders that a test gallery has for all without a child. */
  kidTotalCount: 0,
  kidBabyCount: 0,
};

/**
 * What the scan that runs or ran last has looked at, and how fast, by the events that it sends. Times
 * are seconds. They stay until the next scan starts.
 */
export const EasterEggStatistics = {
  ...zeros,
  /** How long the whole scan has taken, once it has ended. */
  scanTotalCost: 0,
  currentMediaItem: undefined as MediaItem | undefined,
  resultList: [] as MediaStatisticsItem[],

  /** To be called before a scan sends its first event. */
  startStatic() {
    listen();
    Object.assign(EasterEggStatistics, zeros, { currentMediaItem: undefined, resultList: [] });
  },
};

const counters = EasterEggStatistics;

let isListening = false;
let startScanTime = 0;
let startGetImgTime = 0;
let startDetectImgTime = 0;

function listen() {
  if (isListening) return;
  isListening = true;
  eventBus.on('SDM_EVENT_START_SCAN', () => {
    startScanTime = Date.now();
  });
  eventBus.on('SDM_EVENT_START_GET_IMG', () => {
    startGetImgTime = Date.now();
  });
  eventBus.on('SDM_EVENT_END_GET_IMG', ({ imgCount }) => {
    counters.getImgTotalCost += getCost(startGetImgTime);
    counters.imgTotalCount += imgCount;
  });
  eventBus.on('SDM_EVENT_START_DETECT', () => {
    startDetectImgTime = Date.now();
  });
  eventBus.on('SDM_EVENT_END_DETECT', countMedia);
  eventBus.on('SDM_EVENT_END_SCAN', () => {
    counters.scanTotalCost = getCost(startScanTime);
    void writeReport(counters);
  });
}

function countMedia(media: MediaItem) {
  counters.currentMediaItem = media;
  const item = new MediaStatisticsItem(media, getCost(startDetectImgTime));
  counters.resultList.push(item);
  if (item.isDetected) {
    counters.kpxTotalCost += item.kpxCost;
    counters.detectTotalCost += item.cost;
    counters.detectTotalCount += 1;
    if (media.isBaby) counters.babyCount += 1;
  } else {
    if (media.isPolicyBaby) counters.babyPoliceCount += 1;
    startDetectImgTime = Date.now();
  }
  if (media.isBaby) counters.detectIsBabyTotalCount += 1;
  if (item.isNoKid) return;
  counters.kidTotalCount += 1;
  if (media.isBaby) counters.kidBabyCount += 1;
}
