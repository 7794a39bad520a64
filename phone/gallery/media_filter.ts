import type { MediaFilter } from '../../src/platform/host_api/gallery_channel';
import type { GalleryMedia } from './gallery_media';

/** Those that the app wants to see. */
export function* filterMedias(medias: Iterable<GalleryMedia>, filter: Partial<MediaFilter>) {
  const newest = filter.startTime ?? Number.POSITIVE_INFINITY;
  const oldest = filter.endTime ?? Number.NEGATIVE_INFINITY;
  const folder = filter.detectPath ? `${filter.detectPath.replace(/\/+$/, '')}/` : '';
  const words = (filter.excludeLike ?? []).map((word) => word.toLowerCase());
  const { mediaTypes, minWidth, minHeight } = filter;
  for (const media of medias) {
    const { dateAdded, path, mediaType, width, height } = media;
    // Divided as the app has done it, or the ends would miss by a rounding.
    const time = dateAdded / 1000;
    if (time < oldest) return;
    if (time > newest || !path.startsWith(folder)) continue;
    if (mediaTypes && !mediaTypes.includes(mediaType)) continue;
    if (width < (minWidth ?? 0) || height < (minHeight ?? 0)) continue;
    const name = path.toLowerCase();
    if (!words.some((word) => name.includes(word))) yield media;
  }
}
