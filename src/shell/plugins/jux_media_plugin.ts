import { MethodChannel } from '../../platform/channels/method_channel';
import { type MediaFilter, MediaType } from '../../platform/host_api/gallery_channel';

/** Which media of the phone's gallery a call is about. What isn't given doesn't matter. */
type Filter = { readonly [Name in keyof MediaFilter]?: MediaFilter[Name] | undefined };

interface RecentMedias
  extends Pick<Filter, 'excludeLike' | 'mediaTypes' | 'minWidth' | 'minHeight'> {
  index?: number;
  maxCount?: number;
  albumKey?: string;
}

interface ImageKey {
  imageKey?: string;
}

const channel = new MethodChannel('jux_media_plugin');

/** Asks in a later turn, when the app has done what led there. A host may answer nothing. */
async function ask<Answer>(call: () => Promise<Answer>): Promise<Answer | null> {
  await new Promise((resolve) => setTimeout(resolve));
  return call();
}

function describe({
  startTime = null,
  endTime = null,
  detectPath = null,
  excludeLike = null,
  mediaTypes = [MediaType.photo, MediaType.video],
  minWidth = null,
  minHeight = null,
}: Filter) {
  return { startTime, endTime, detectPath, excludeLike, mediaTypes, minWidth, minHeight };
}

/** The photos and videos of the phone. What the host answers is passed on as it is. */
export const JuxMediaPlugin = {
  getMediasCount: (filter: Filter = {}) =>
    ask(() => channel.invokeMethod('getMediasCount', describe(filter))),

  loadMediasWithOption({
    startIndex,
    expectCount,
    ...filter
  }: Filter & { startIndex?: number; expectCount?: number } = {}) {
    const page = { startIndex: startIndex ?? null, expectCount: expectCount ?? null };
    return ask(() =>
      channel.invokeMethod('loadMediasWithOption', { ...describe(filter), ...page }),
    );
  },

  /** The newest media, for the pickers. */
  loadRecentMedias({ index, maxCount, albumKey, ...filter }: RecentMedias = {}) {
    const { excludeLike, mediaTypes, minWidth, minHeight } = describe(filter);
    const page = {
      index: index ?? null,
      maxCount: maxCount ?? null,
      albumKey: albumKey ?? null,
      excludeLike,
      mediaTypes,
      minWidth,
      minHeight,
    };
    return ask(() => channel.invokeMethod('loadRecentMedias', page));
  },

  /** Only on Android. The answer has the keys of a `ThumbnailInfo` when "result" is "success". */
  loadThumbnail: (
    mediaId: number | undefined,
    mediaType: number | undefined,
    mediaPath: string | undefined,
    { miniKind = false } = {},
  ) =>
    ask(() =>
      channel.invokeMethod('loadThumbnail', {
        mediaId: mediaId ?? null,
        mediaType: mediaType ?? null,
        mediaPath: mediaPath ?? null,
        miniKind,
      }),
    ),

  setThumbnailMaxSize: ({ size }: { size: number }) =>
    ask(() => channel.invokeMethod('setThumbnailMaxSize', { size })),

  resetMediaCache: () => ask(() => channel.invokeMethod('resetMediaCache')),

  /** At once and without waiting for the host. */
  removeMediaCache(mediaList: string[]) {
    void channel.invokeMethod('removeMediaCache', { mediaList });
  },

  /** Only on an iPhone, as the next two: the key is the media's `localIdentifier`. */
  saveMediaToFile: ({ imageKey }: ImageKey) =>
    ask(() => channel.invokeMethod('saveMediaToFile', { imageKey: imageKey ?? null })),

  loadOriginalMedia: ({ imageKey }: ImageKey) =>
    ask(() => channel.invokeMethod('loadOriginalMedia', { imageKey: imageKey ?? null })),

  loadThumbnailMedia: ({ imageKey }: ImageKey) =>
    ask(() => channel.invokeMethod('loadThumbnailMedia', { imageKey: imageKey ?? null })),

  /** Puts a file into the gallery. It is there unless "result" is false. */
  saveToAlbum: (path: string, isPhoto: boolean) =>
    ask(() => channel.invokeMethod('saveToAlbum', { file_path: path, image: isPhoto })),
};
