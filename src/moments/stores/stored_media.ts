/*
 * Turns a media into JSON text and back, with its paths shortened by `tempPathFromFullPath` for
 * storing and made full again on reading.
 */
import { MediaItem } from '../media/media_item';
import { fullPathFromTempPath, tempPathFromFullPath } from '../media/temp_path';

/** A media as the text of a row. */
export function writeMedia(media: MediaItem) {
  // `changePaths` writes into the media it gets, so without this copy storing would change the
  // caller's own paths.
  const copy = MediaItem.fromJson(media.toJson());
  return JSON.stringify(changePaths(copy, tempPathFromFullPath));
}

export function readMedia(text: string) {
  return changePaths(MediaItem.fromJson(JSON.parse(text)), fullPathFromTempPath);
}

function changePaths(media: MediaItem, change: (path: string | undefined) => string | undefined) {
  media.path = change(media.path);
  media.originalMediaPath = change(media.originalMediaPath);
  const { thumbnailInfo } = media;
  if (thumbnailInfo) thumbnailInfo.thumbnail = change(thumbnailInfo.thumbnail);
  return media;
}
