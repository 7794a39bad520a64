import { MethodChannel } from '../../platform/channels/method_channel';

/** Which media of the phone's gallery a call is about. What isn't given doesn't matter. */
interface MediaFilter {
  /** The newer bound, in seconds with fractions, as the other one. */
  startTime?: number;
  endTime?: number;
  /** A folder. */
  detectPath?: string;
  /** Leaves out media whose path contains one of these words. */
  excludeLike?: string[];
  /** 1 for photos, 3 for videos. */
  mediaTypes?: number[];
  minWidth?: number;
  minHeight?: number;
}

interface RecentMedias
  extends Pick<MediaFilter, 'excludeLike' | 'mediaTypes' | 'minWidth' | 'minHeight'> {
  index?: number;
  maxCount?: number;
  albumKey?: string;
}

/** One page of media, each in the JSON form of a `MediaItem`. */
export interface MediaPage {
  readonly result?: unknown;
  readonly medias?: readonly unknown[] | null;
  /** How long it took, in milliseconds. */
  readonly cost?: unknown;
}

/** Where the phone has written a media. An empty path or none means that it could not. */
interface MediaFile {
  readonly media?: { readonly path?: string | null } | null;
}

const channel = new MethodChannel('jux_media_plugin');

/** Asks in a later turn, when the app has done what led there. */
async function ask<Answer = unknown>(method: string, args?: object) {
  await new Promise((resolve) => setTimeout(resolve));
  return channel.invokeMethod<Answer>(method, args);
}

function describe({
  startTime = null,
  endTime = null,
  detectPath = null,
  excludeLike = null,
  mediaTypes = [1, 3],
  minWidth = null,
  minHeight = null,
}: { [Name in keyof MediaFilter]: MediaFilter[Name] | null }) {
  return { startTime, endTime, detectPath, excludeLike, mediaTypes, minWidth, minHeight };
}

/** The photos and videos of the phone. What the host answers is passed on as it is. */
export const JuxMediaPlugin = {
  getMediasCount: (filter: MediaFilter = {}) =>
    ask<{ result?: unknown; count?: unknown } | null>('getMediasCount', describe(filter)),

  loadMediasWithOption({
    startIndex,
    expectCount,
    ...filter
  }: MediaFilter & { startIndex?: number; expectCount?: number } = {}) {
    const page = { startIndex: startIndex ?? null, expectCount: expectCount ?? null };
    return ask<MediaPage | null>('loadMediasWithOption', { ...describe(filter), ...page });
  },

  /** The newest media, for the pickers. */
  loadRecentMedias({ index, maxCount, albumKey, ...filter }: RecentMedias = {}) {
    const { excludeLike, mediaTypes, minWidth, minHeight } = describe(filter);
    return ask<MediaPage | null>('loadRecentMedias', {
      index: index ?? null,
      maxCount: maxCount ?? null,
      albumKey: albumKey ?? null,
      excludeLike,
      mediaTypes,
      minWidth,
      minHeight,
    });
  },

  /** Only on Android. The answer has the keys of a `ThumbnailInfo` when "result" is "success". */
  loadThumbnail: (
    mediaId: number | undefined,
    mediaType: number | undefined,
    mediaPath: string | undefined,
    { miniKind = false } = {},
  ) =>
    ask<Record<string, unknown> | null>('loadThumbnail', {
      mediaId: mediaId ?? null,
      mediaType: mediaType ?? null,
      mediaPath: mediaPath ?? null,
      miniKind,
    }),

  setThumbnailMaxSize: ({ size }: { size: number }) => ask('setThumbnailMaxSize', { size }),
  resetMediaCache: () => ask('resetMediaCache'),

  /** At once and without waiting for the host. */
  removeMediaCache(mediaList: string[]) {
    void channel.invokeMethod('removeMediaCache', { mediaList });
  },

  /** Only on an iPhone, as the next two: the key is the media's `localIdentifier`. */
  saveMediaToFile: ({ imageKey }: { imageKey?: string }) =>
    ask<{ path?: string | null } | null>('saveMediaToFile', { imageKey: imageKey ?? null }),

  loadOriginalMedia: ({ imageKey }: { imageKey?: string }) =>
    ask<MediaFile | null>('loadOriginalMedia', { imageKey: imageKey ?? null }),

  loadThumbnailMedia: ({ imageKey }: { imageKey?: string }) =>
    ask<MediaFile | null>('loadThumbnailMedia', { imageKey: imageKey ?? null }),

  /** Puts a file into the gallery. It is there unless "result" is false. */
  saveToAlbum: (path: string, isPhoto: boolean) =>
    ask<{ result?: boolean } | null>('saveToAlbum', { file_path: path, image: isPhoto }),
};
