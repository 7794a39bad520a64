import { device } from '../../platform/device';
import type { MediaItem } from './media_item';
import { findFile } from './open_media';

/** The path of the phone's own file of a video. An iPhone may have to fetch it, and may not get it. */
export async function findOwnVideo(media: MediaItem) {
  const path = device.isIos ? media.originalMediaPath : media.path;
  if (await findFile(path)) return path;
  if (!media.localIdentifier) return undefined;
  const copy = await media.getVideoMediaInICloud().catch(() => undefined);
  if (!copy) console.info(`iCloud视频url异常${media.localIdentifier}`);
  return copy;
}
