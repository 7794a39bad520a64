import { describeFamily } from '../../family/describe_family';
import type { FamilyItem } from '../../family/family_item';
import { lastScanType } from '../../moments/engine/last_scan_type';
import type { MediaItem } from '../../moments/media/media_item';
import type { MomentItem } from '../../moments/media/moment_item';
import { encodeJson } from '../../platform/encode_json';
import { MediaType } from '../../platform/host_api/gallery_channel';
import { lifecycle } from '../../platform/lifecycle';
import { preferences } from '../../platform/preferences';
import { JuxMediaPlugin } from '../../shell/plugins/jux_media_plugin';
import { UserTrack, type UserTrackParams } from '../../telemetry/user_track';
import { isMap } from '../../toolkit/record';
import { DetectConfig } from '../detect_config';
import { DetectSwitcher } from '../detect_switcher';
import { type DoneReason, scanState } from '../engine/scan_state';
import { EasterEggStatistics } from './easter_egg_statistics';

type MediaFilter = NonNullable<Parameters<typeof JuxMediaPlugin.getMediasCount>[0]>;

/** How a daily scan went. Times are texts with one decimal. */
interface ScanIncreaseResult {
  readonly family: FamilyItem | undefined;
  readonly doneReason: DoneReason;
  readonly lastItem: MediaItem | undefined;
  readonly processCount: number;
  readonly skippedCount: number;
  readonly babyCount: number;
  /** Seconds, as the next one. */
  readonly totalTime: string;
  readonly detectTime: string;
  /** Milliseconds, as the next one. */
  readonly meanDetectTime: string;
  readonly meanAlgorithmTime: string;
}

const track = new UserTrack('kirn', { spmb: 'any', pageName: 'any' });

const means = 'meanimagetime meanvideotime meanalgotime decodemaxlength';

/** What each event tells, in this order. */
const keys = {
  start: 'ev_ct familyid kinship type apptype model photoamount videoamount scanamount',
  moment: `ev_ct familyid kinship type apptype model switch photoamount videoamount imageprocessamount skipped processamount lastdate totaltime totalalgotime percentage ${means}`,
  pageClosed: `ev_ct familyid kinship type model switch photoamount videoamount autoclose closeamount skipped closepercentage mo finalamount lastdate ${means}`,
  done: `ev_ct familyid kinship type apptype model switch photoamount videoamount imageprocessamount skipped mo finalamount lastdate totaltime totalalgotime percentage ${means} donereason`,
  increaseDone: `ev_ct familyid kinship type apptype model switch photoamount videoamount imageprocessamount skipped finalamount lastdate totaltime totalalgotime percentage ${means} donereason`,
};

/** What is left to tell if the app is closed during a scan. */
const savedRecord = 'FirstScanProgressInfo';
const saveInterval = 10_000;
let lastSaveTime = 0;
let lastSave = Promise.resolve();

/** How scans go. Who calls one of them waits for nothing and hears of no failure. */
export const ScanDetectStats = {
  scanStart: (scanamount: number) =>
    attempt(() => send('scan_start', keys.start, () => ({ ...describeScan(), scanamount }))),

  /** For the first moment of a scan. */
  scan1Mo: ({ medias }: MomentItem) =>
    attempt(() =>
      send('scan_mo', keys.moment, () => ({ ...describeScan(), processamount: medias.length })),
    ),

  /** For the page with the scan's progress, which goes by itself or is left. */
  scan10s: (autoclose: boolean) =>
    attempt(() =>
      send('scan_10s', keys.pageClosed, () => ({
        ...describeScan(),
        type: 'firsttime',
        autoclose,
      })),
    ),

  /** To be called with each media of a scan: the last record is what is told if the app is closed. */
  trySaveScanDoneInfo() {
    if (Date.now() - lastSaveTime < saveInterval) return;
    lastSaveTime = Date.now();
    lastSave = attempt(async () => {
      preferences.set(savedRecord, encodeJson(await describe(keys.done, describeScan)));
    });
  },

  scanDone: () =>
    attempt(async () => {
      ScanDetectStats.trySaveScanDoneInfo();
      const record = await describe(keys.done, describeScan);
      await track.custom('scan_done', { ...record, hasdone: 'true' });
      await lastSave;
      preferences.set(savedRecord, '');
    }),

  /** Tells of a scan that ended with the app. */
  tryResendScanDoneInfoOnLaunch: () =>
    attempt(async () => {
      const text = preferences.getString(savedRecord);
      if (!text) return;
      const record: unknown = JSON.parse(text);
      if (!isMap(record)) throw new TypeError('The record of a scan is a JSON object');
      await track.custom('scan_done', { ...(record as UserTrackParams), hasdone: 'false' });
      preferences.set(savedRecord, '');
    }),

  scanIncreaseStart: (scanamount: number, family?: FamilyItem) =>
    attempt(() =>
      send('scan_start', keys.start, () => ({
        ...describeFamily(family),
        type: 'addscan',
        scanamount,
      })),
    ),

  scanIncreaseDone: (result: ScanIncreaseResult) =>
    attempt(() =>
      send('scan_done', keys.increaseDone, () => ({
        ...describeFamily(result.family),
        type: 'addscan',
        imageprocessamount: result.processCount,
        skipped: result.skippedCount,
        finalamount: result.babyCount,
        lastdate: diffDays(result.lastItem),
        totaltime: result.totalTime,
        totalalgotime: result.detectTime,
        percentage: 100,
        meanimagetime: result.meanDetectTime,
        meanvideotime: result.meanDetectTime,
        meanalgotime: result.meanAlgorithmTime,
        donereason: result.doneReason,
      })),
    ),

  /** How many media of these types the gallery has. None if it doesn't say. */
  async mediaAmount(mediaTypes: MediaType[], filter: Omit<MediaFilter, 'mediaTypes'> = {}) {
    const answer = await JuxMediaPlugin.getMediasCount({ ...filter, mediaTypes });
    const count = answer?.result === 'success' ? answer.count : 0;
    return Number.isInteger(count) ? Number(count) : 0;
  },
};

type Values = Record<string, string | number | boolean | undefined>;

async function send(event: string, wanted: string, getValues: () => Values) {
  await track.custom(event, await describe(wanted, getValues));
}

/** The wanted values as they are once the gallery has been counted: a scan goes on meanwhile. */
async function describe(wanted: string, getValues: () => Values): Promise<UserTrackParams> {
  const photoamount = await ScanDetectStats.mediaAmount([MediaType.photo]);
  const videoamount = await ScanDetectStats.mediaAmount([MediaType.video]);
  const values: Values = {
    ev_ct: 'scan',
    apptype: lifecycle.isAppInBackground ? 'background' : 'foreground',
    model: 'ZERevu',
    switch: DetectSwitcher.hasSwitched,
    photoamount,
    videoamount,
    decodemaxlength: DetectConfig.mediaSize,
    ...getValues(),
  };
  return Object.fromEntries(
    wanted.split(' ').map((key) => [key, values[key] === undefined ? null : String(values[key])]),
  );
}

function describeScan(): Values {
  const { familyItem, progress, momentCount, doneReason } = scanState;
  const { detectTotalCount, detectTotalCost, kpxTotalCost } = EasterEggStatistics;
  const getMean = (seconds: number) => ((seconds * 1000) / detectTotalCount).toFixed(0);
  return {
    ...describeFamily(familyItem),
    type: lastScanType.getName(familyItem?.familyId ?? ''),
    imageprocessamount: detectTotalCount,
    closeamount: detectTotalCount,
    skipped: EasterEggStatistics.babyPoliceCount,
    mo: momentCount,
    finalamount: EasterEggStatistics.detectIsBabyTotalCount,
    lastdate: diffDays(EasterEggStatistics.currentMediaItem),
    totaltime: Math.trunc(detectTotalCost),
    totalalgotime: Math.trunc(kpxTotalCost),
    percentage: progress,
    closepercentage: progress,
    meanimagetime: getMean(detectTotalCost),
    meanvideotime: getMean(detectTotalCost),
    meanalgotime: getMean(kpxTotalCost),
    donereason: doneReason,
  };
}

/** Whole days since the media was taken, -1 without one. */
function diffDays(media?: MediaItem) {
  if (media?.dateAdded === undefined) return -1;
  return Math.trunc((Date.now() - media.dateAdded) / 86_400_000);
}

/** Statistics must not disturb what they tell of. */
async function attempt(work: () => Promise<unknown>) {
  try {
    await work();
  } catch (error) {
    console.info(error);
  }
}
