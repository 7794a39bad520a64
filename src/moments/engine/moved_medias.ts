import { device } from '../../platform/device';
import { preferences } from '../../platform/preferences';
import { JuxBaseframeworkPlugin } from '../../shell/plugins/jux_baseframework_plugin';
import { JuxMediaPlugin } from '../../shell/plugins/jux_media_plugin';
import type { MediaItem } from '../media/media_item';
import type { MomentItem } from '../media/moment_item';
import type { MomentModel } from '../stores/moment_model';

// On another iPhone, to which the app's data has moved, all photos have other identifiers. Only its time
// tells there which photo a media of the old phone is.

/** Gives a function that tells whether a media was published from an iPhone before this one. */
async function findMoved() {
  const phoneId = device.isIos ? await JuxBaseframeworkPlugin.getXdvid() : undefined;
  // Its name begins with its phone.
  return ({ isNotEmpty, clientId }: MediaItem) =>
    Boolean(phoneId && isNotEmpty && clientId && !clientId.startsWith(`${phoneId}/`));
}

/** Gives what was published from an iPhone before this one, by the times of the photos and videos. */
export async function findMovedByTime(model: MomentModel) {
  const isMoved = await findMoved();
  const medias = model.getMomentItems().flatMap(({ medias }) => medias.filter(isMoved));
  return new Map(medias.map((media) => [media.dateAdded, media]));
}

/** A new phone may get its photos only in the days after the app's data. */
const arrivalTime = 7 * 86_400_000;

/**
 * Gives those of the moment's lost medias that have moved to this phone, with their new identifiers. There
 * is no answer while the phone doesn't show its photos, or may still get them.
 */
export async function findOnThisPhone(moment: MomentItem, lost: readonly MediaItem[]) {
  const found: MediaItem[] = [];
  const moved = lost.filter(await findMoved());
  for (const media of moved) {
    const { dateAdded: time = 0, mediaType, displayName } = media;
    const answer = await JuxMediaPlugin.loadMediasWithOption({
      startTime: (time + 1) / 1000,
      endTime: (time - 1) / 1000,
    });
    if (answer?.result !== 'success') return found.length > 0 ? found : undefined;
    const others = (answer.medias ?? []).filter(
      ({ date_added, media_type }) => date_added === time && media_type === mediaType,
    );
    const ids = moment.medias.map(({ localIdentifier }) => localIdentifier);
    // This phone has it, and yet can't send it.
    if (others.some(({ localIdentifier: id }) => id === media.localIdentifier)) continue;
    // Some cameras know only the second. Then the name tells more.
    const free = others.filter(({ localIdentifier: id }) => !ids.includes(id));
    const other = free.find(({ display_name }) => display_name === displayName) ?? free[0];
    if (!other?.localIdentifier) continue;
    media.localIdentifier = other.localIdentifier;
    found.push(media);
  }
  return moved.length > 0 && found.length === 0 && (await isNewPhone()) ? undefined : found;
}

/** From the first photo on that it lacks. */
async function isNewPhone() {
  const key = `${await JuxBaseframeworkPlugin.getXdvid()}-FirstMissingMedia`;
  const start = preferences.getInt(key) ?? Date.now();
  preferences.set(key, start);
  return Date.now() - start < arrivalTime;
}
