import { VogDownloaderManager } from '../interactions/downloads/vog_downloader_manager';
import type { JuxKpxBabyGender, VideoStrategy } from '../platform/host_api/detection_channel';
import { toDoubleText } from '../shell/utils/value_text';

const modelTypeNames: Record<number, string> = {
  0: 'RetinaFace',
  1: 'ZERevu',
  2: 'ZERevuLite',
};

/** Medias with one of these words in their paths are no photos of the family. */
export const excludedWords = ['snapshot', 'screenshot', '.heic', '.mov', 'screenrecorder'];

/**
 * How the scans look for babies. Developers change it on the detection toolbox, and it holds until the
 * app is closed. Whoever reads it takes what holds at that moment.
 */
class Config {
  /** Whether scans only try things out: they neither go on from the last one nor leave a trace. */
  testMode = false;
  /** Whether a test scan's finds are backed up. */
  uploadMode = false;
  /** Where the report on a scan goes. */
  writeEggFile = false;
  writeEggClipboard = false;

  /** The folder that is scanned. Without one it is the whole gallery. */
  customDetectPath = '';
  minWidth = 600;
  minHeight = 600;
  /** One more word that leaves out every media with it in its path. */
  excludeLike = '';
  /** The most medias of a scan. */
  maxLoadCount = 9999;
  /** How many months a test scan goes back. With 0 it is as far as any other. */
  maxMonthCount = 0;

  /** How likely a media has to show a baby. */
  minProb = 0.45;
  modelType = 1;
  modelConfig: Record<string, number> = { max_size: 320 };
  forwardType = 0;
  kpxThreads = 4;
  decodeThreads = 8;
  /** The longest side of what the model gets to see. */
  mediaSize = 512;

  /** Whether the photos of a burst with a baby pass without being looked at. */
  enableFastPassOn = true;
  /** The longest time between two photos of a burst, in milliseconds. */
  fastPassOnTime = 3000;
  fastPassOnCount = 3;

  /** In place of what the family says of its kids. */
  babyGender: JuxKpxBabyGender[] = [];
  babyAge: number[] = [];

  /** In milliseconds, both included. */
  videoMinDuration = 3000;
  videoMaxDuration = 120_000;
  videoStrategy: VideoStrategy = {
    skip: 1000,
    precise: false,
    count: 1,
    spacing: 1000,
    minProb: 0.65,
  };

  currentModelTypeName() {
    return modelTypeNames[this.modelType] ?? 'Unknown';
  }

  getExcludeLike() {
    // What lies there has come from the family.
    const words = [...excludedWords, `${VogDownloaderManager.getSaveDir()}/`];
    return this.excludeLike ? [...words, this.excludeLike] : words;
  }

  toBabyAgeString() {
    return this.babyAge.map(toDoubleText).join('/');
  }
}

export const DetectConfig = new Config();
