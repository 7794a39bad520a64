import { foldersByOs } from '../../src/platform/folders';
import {
  type MediaFilter,
  type MediaPage,
  MediaType,
} from '../../src/platform/host_api/gallery_channel';
import type { App } from '../app';
import type { Gallery } from '../gallery/gallery';
import { fitInto, type GalleryMedia, getLocalIdentifier } from '../gallery/gallery_media';
import { LazyList } from '../gallery/lazy_list';
import { openOrMake } from '../gallery/made_files';
import { filterMedias } from '../gallery/media_filter';
import type { Settings } from '../settings';

/** The side of an Android thumbnail. */
const thumbnailSize = 512;

/** Where an iPhone's app finds what it has asked for. */
const copies = `${foldersByOs.ios.temporary}/brennTemp`;

/** Shows the app the phone's photos and videos, as far as their owner allows it. */
export function serveMedia(app: App, gallery: Gallery, settings: Settings) {
  /** What the app is reading page by page. Photos taken meanwhile would shift the pages. */
  let selection = new LazyList<GalleryMedia>([]);
  let selectionKey = '';
  let pictureSize = 1024;

  /** A phone keeps an index: it doesn't go through all its media for each count. */
  let counted: { medias: unknown; key: string; count: number } | undefined;

  const isAllowed = () => settings.values.photos === 'granted';
  const find = (key: string | null) => (isAllowed() && key ? gallery.find(key) : undefined);

  const count = (filter: Partial<MediaFilter>) => {
    const { medias } = gallery;
    const key = JSON.stringify(filter);
    if (counted?.medias !== medias || counted.key !== key) {
      counted = { medias, key, count: [...filterMedias(medias, filter)].length };
    }
    return counted.count;
  };

  const list = (
    filter: Partial<MediaFilter>,
    index: number | null,
    count: number | null,
  ): MediaPage => {
    if (!isAllowed()) return { result: 'denied' };
    const startedAt = performance.now();
    const start = index ?? 0;
    const key = JSON.stringify(filter);
    if (start === 0 || key !== selectionKey) {
      selectionKey = key;
      selection = new LazyList(filterMedias(gallery.medias, filter));
    }
    const found = selection.slice(start, start + (count ?? Number.POSITIVE_INFINITY));
    const isIos = settings.values.os === 'ios';
    const medias = found.map((media) => ({ ...describe(media), ...locate(media, isIos) }));
    return { result: 'success', medias, cost: Math.round(performance.now() - startedAt) };
  };

  /** Leaves a small picture for the app, and gives its path, or none if there is no such media. */
  const savePicture = async (imageKey: string | null) => {
    const media = find(imageKey);
    if (!media) return '';
    const path = `${copies}/${media.id}_${pictureSize}.jpg`;
    return saveCopy(path, () => gallery.drawPicture(media, pictureSize));
  };

  app.serve('jux_media_plugin', {
    getMediasCount: (filter) =>
      isAllowed() ? { result: 'success', count: count(filter) } : { result: 'denied' },

    loadMediasWithOption: ({ startIndex, expectCount, ...filter }) =>
      list(filter, startIndex, expectCount),

    loadRecentMedias: ({ index, maxCount, ...filter }) => list(filter, index, maxCount),

    loadThumbnail: async ({ mediaPath }) => {
      if (!isAllowed()) return { result: 'denied' };
      const media = find(mediaPath);
      const thumbnail =
        media &&
        (await saveCopy(`${foldersByOs.android.temporary}/thumbnails/${media.id}.jpg`, () =>
          gallery.drawPicture(media, thumbnailSize),
        ));
      if (!thumbnail) return { result: 'failed' };
      const size = fitInto(media, thumbnailSize);
      return { result: 'success', thumbnail, ...size, format: 'image/jpeg' };
    },

    saveMediaToFile: async ({ imageKey }) => ({ path: await savePicture(imageKey) }),
    loadThumbnailMedia: async ({ imageKey }) => ({ media: { path: await savePicture(imageKey) } }),

    loadOriginalMedia: async ({ imageKey }) => {
      const media = find(imageKey);
      const path = media
        ? await saveCopy(`${copies}/${media.id}_${getName(media)}`, () => gallery.getFile(media))
        : '';
      return { media: { path } };
    },

    saveToAlbum: async ({ file_path: path, image }) => ({
      result: await gallery.addFile(path, image).then(
        () => true,
        () => false,
      ),
    }),

    setThumbnailMaxSize: ({ size }) => {
      pictureSize = size;
    },
    // What has been made stays: the app may still show it.
    removeMediaCache: () => {},
    resetMediaCache: () => {},
  });
}

/** Gives no path when the media has gone meanwhile, or can't be shown. */
async function saveCopy(path: string, make: () => Promise<Blob>) {
  try {
    await openOrMake(path, make);
    return path;
  } catch {
    return '';
  }
}

const getName = ({ path }: GalleryMedia) => path.slice(path.lastIndexOf('/') + 1);

/** An iPhone has no paths, and knows a video's cover before the app has asked for it. */
function locate(media: GalleryMedia, isIos: boolean) {
  const { id, path, width, height, mediaType } = media;
  if (!isIos) return { path, localIdAndroid: id, localIdentifier: '' };
  const localIdentifier = getLocalIdentifier(media);
  return mediaType === MediaType.video
    ? { localIdentifier, thumbnail_info: { width, height } }
    : { localIdentifier };
}

function describe(media: GalleryMedia) {
  return {
    id: media.id,
    width: media.width,
    height: media.height,
    date_added: media.dateAdded,
    date_modified: media.dateModified,
    date_taken: media.dateTaken,
    mime_type: media.mimeType,
    display_name: getName(media),
    media_type: media.mediaType,
    orientation: media.orientation ?? 0,
    latitude: media.latitude ?? null,
    longitude: media.longitude ?? null,
    duration: media.duration ?? null,
  };
}
