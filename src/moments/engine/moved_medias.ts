import { device } from '../../platform/device';
import { preferences } from '../../platform/preferences';
import { JuxBaseframeworkPlugin } from '../../shell/plugins/jux_baseframework_plugin';
import { JuxMediaPlugin } from '../../shell/plugins/jux_media_plugin';
import { MediaItem } from '../media/media_item';
import type { MomentItem } from '../media/moment_item';
import { getMediaKey } from '../stores/moment_model';

// The app's data may have come from another phone. The photos come on their own ways, perhaps days later.

/** Gives a function that tells whether a media was published from a phone before this one. */
async function findMoved() {
  const phoneId = await JuxBaseframeworkPlugin.getXdvid();
  // Its name begins with its phone.
  return ({ isNotEmpty, clientId }: MediaItem) =>
    Boolean(phoneId && isNotEmpty && clientId && !clientId.startsWith(`${phoneId}/`));
}

/** A new phone may get its photos only in the days after the app's data. */
const arrivalTime = 7 * 86_400_000;

/** What was found since the start. If it gets lost once more, the phone can't read it. */
const foundMedias = new WeakSet<MediaItem>();

/**
 * Gives those of the moment's lost medias that this phone has all the same, and has them point there.
 * There is no answer while the phone doesn't show its photos, or may still get them.
 */
export async function findOnThisPhone(moment: MomentItem, lost: readonly MediaItem[]) {
  const isMoved = await findMoved();
  // On Android it may only be in another folder. An iPhone would know it there.
  const wanted = device.isIos ? lost.filter(isMoved) : lost;
  const found: MediaItem[] = [];
  for (const media of wanted) {
    if (foundMedias.has(media)) continue;
    const { dateAdded: time = 0 } = media;
    const answer = await JuxMediaPlugin.loadMediasWithOption({
      startTime: (time + 1) / 1000,
      endTime: (time - 1) / 1000,
    });
    if (answer?.result !== 'success') return found.length > 0 ? found : undefined;
    // On an iPhone an edited copy has the same name and time.
    const isTaken = ({ localIdentifier: id }: MediaItem) =>
      moment.medias.some((one) => id && one !== media && one.localIdentifier === id);
    const other = (answer.medias ?? [])
      .map((json) => MediaItem.fromJson(json))
      .find((other) => getMediaKey(other) === getMediaKey(media) && !isTaken(other));
    if (!other) continue;
    media.path = other.path ?? media.path;
    media.localIdAndroid = other.localIdAndroid;
    media.localIdentifier = other.localIdentifier;
    foundMedias.add(media);
    found.push(media);
  }
  const mayCome = found.length === 0 && lost.some(isMoved) && (await isNewPhone());
  return mayCome ? undefined : found;
}

/** From the first photo on that it lacks. */
async function isNewPhone() {
  const key = `${await JuxBaseframeworkPlugin.getXdvid()}-FirstMissingMedia`;
  const start = preferences.getInt(key) ?? Date.now();
  preferences.set(key, start);
  return Date.now() - start < arrivalTime;
}
