import type { MediaItem } from '../../moments/media/media_item';
import { ThumbnailInfo } from '../../moments/media/thumbnail_info';
import { device } from '../../platform/device';
import type { JuxKpxBabyGender } from '../../platform/host_api/detection_channel';
import { JuxKpxPlugin } from '../../shell/plugins/jux_kpx_plugin';
import { JuxMediaPlugin } from '../../shell/plugins/jux_media_plugin';
import { isMap } from '../../toolkit/record';
import { DetectConfig } from '../detect_config';
import { DetectSwitcher } from '../detect_switcher';
import { mediaCache } from './media_cache';

/** How long the phone may take for one media, in milliseconds. */
const patience = 30_000;

interface Hints {
  readonly babyGender?: readonly JuxKpxBabyGender[];
  /** In years. */
  readonly babyAge: readonly number[];
}

/**
 * Has the phone look at a media, and keeps with it what it says: above all `isBaby`. An iPhone also
 * writes a file for a baby. Gives whether the phone has done all that.
 */
export async function detectBaby(media: MediaItem, hints: Hints) {
  const answer = await askTwice(() => askDetection(media, hints));
  readAnswer(media, answer ?? {});
  if (answer) DetectSwitcher.onFinishDetect(media);
  if (device.isIos && (media.isBaby || (answer && DetectConfig.testMode))) {
    return (await saveFile(media)) && Boolean(answer);
  }
  mediaCache.remove(media);
  return Boolean(answer);
}

/** Takes a photo for a baby since it belongs to a burst with one. Gives whether its file is there. */
export async function passAsBaby(photo: MediaItem) {
  photo.isBaby = true;
  photo.isPolicyBaby = true;
  if (device.isIos) return saveFile(photo);
  mediaCache.remove(photo);
  return true;
}

async function askDetection(media: MediaItem, { babyGender = [], babyAge }: Hints) {
  const { mediaSize, videoStrategy, minProb, modelType, forwardType, modelConfig } = DetectConfig;
  const answer = await new Promise<Record<string, unknown> | undefined>((resolve, reject) => {
    JuxKpxPlugin.detectBaby(
      (device.isIos ? media.localIdentifier : media.path) ?? '',
      mediaSize,
      media.isVideo ? { ...videoStrategy, minProb } : undefined,
      babyGender,
      babyAge,
      modelType,
      (data) => {
        resolve(data);
        return false;
      },
      {
        threads: DetectConfig.kpxThreads,
        forwardType,
        modelConfig,
        mediaCacheKey: mediaCache.getKey(media),
      },
    ).catch(reject);
  });
  return isMap(answer?.data) ? answer.data : {};
}

function readAnswer(media: MediaItem, { result, resolution, list, ...numbers }: Answer) {
  const probability = Array.isArray(result) ? result[0] : undefined;
  media.isSeen = typeof probability === 'number';
  media.babyProd = typeof probability === 'number' ? probability : 0;
  media.isBaby = media.babyProd >= DetectConfig.minProb;
  for (const name of ['detectCost', 'decodeCost', 'totalCost', 'detectIndex'] as const) {
    const value = numbers[name];
    if (typeof value === 'number') media[name] = value;
  }
  if (typeof resolution === 'string') media.decodeResolution = resolution;
  media.detectDetail = list ? JSON.stringify(list) : '';
}

type Answer = Record<string, unknown>;

/** Gives whether an iPhone has written a picture of the media. Without one it is still a baby. */
async function saveFile(media: MediaItem) {
  const { localIdentifier: imageKey } = media;
  const answer = await askTwice(
    async () => (await JuxMediaPlugin.saveMediaToFile({ imageKey })) ?? { path: undefined },
  );
  const path = answer?.path ?? undefined;
  if (media.isVideo) {
    media.thumbnailInfo ??= new ThumbnailInfo();
    media.thumbnailInfo.thumbnail = path;
  } else media.path = path;
  return Boolean(answer);
}

/** Asks once more after a failure or a long silence. What comes later is ignored. */
async function askTwice<Result>(ask: () => Promise<Result>) {
  for (let tries = 2; tries > 0; tries--) {
    let timer: ReturnType<typeof setTimeout> | undefined;
    const silence = new Promise<never>((_, reject) => {
      timer = setTimeout(() => reject(new Error('The phone is silent')), patience);
    });
    try {
      return await Promise.race([ask(), silence]);
    } catch (error) {
      console.info(error);
    } finally {
      clearTimeout(timer);
    }
  }
  return undefined;
}
