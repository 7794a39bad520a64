export interface GalleryChannel {
  toHost: {
    getMediasCount(filter: MediaFilter): { result: GalleryResult; count?: number };
    /** Lists the newest first. A start index of 0 or null begins anew with what is there by then. */
    loadMediasWithOption(
      page: MediaFilter & { startIndex: number | null; expectCount: number | null },
    ): MediaPage;
    /** The same for the pages on which the user chooses. */
    loadRecentMedias(
      page: Omit<MediaFilter, 'startTime' | 'endTime' | 'detectPath'> & {
        index: number | null;
        maxCount: number | null;
        albumKey: string | null;
      },
    ): MediaPage;

    /**
     * Puts a file into the gallery, and tells whether it is there. For the app it keeps its path: scans
     * leave that folder out (`excludeLike`), and would else back up once more what the family already has.
     * An iPhone, and Android from 11 on, store it elsewhere. Their hosts remember the path, and go by it
     * whenever the app lists the gallery or asks for the file.
     *
     * A file that the host doesn't have lies under that path in the page's private file system
     * ("navigator.storage.getDirectory()"). Only a script in the page can read it there, and then delete it.
     */
    saveToAlbum(file: { file_path: string; image: boolean }): { result: boolean };

    // What the host makes for the app it may clear when the phone is full. The app then asks once more.

    /** Only on Android: makes a small picture of a photo or video. */
    loadThumbnail(media: {
      /** The `localIdAndroid`. With data from another phone it may mean another media: the path counts. */
      mediaId: number | null;
      /** A `MediaType`. */
      mediaType: number | null;
      mediaPath: string | null;
      miniKind: boolean;
    }): Thumbnail;

    // Only on an iPhone, whose media have no paths: these write a file for the app, and give its path,
    // or an empty one if they can't. It lies in "/Library/Caches/brennTemp" of the app's container. An
    // iPhone moves that, so the app remembers only what begins there, and only that counts in each path
    // that comes back to the host.

    /** A small picture. */
    saveMediaToFile(media: MediaKey): { path: string };
    loadThumbnailMedia(media: MediaKey): { media: { path: string } };
    /** The photo or video itself, which may have to come from the cloud first. */
    loadOriginalMedia(media: MediaKey): { media: { path: string } };
    /** The longest side of small pictures from now on, in pixels. */
    setThumbnailMaxSize(picture: { size: number }): void;
    /** The app needs the small pictures of these no longer. */
    removeMediaCache(keys: { mediaList: string[] }): void;
    resetMediaCache(): void;
  };
}

export const MediaType = { photo: 1, video: 3 } as const;
export type MediaType = (typeof MediaType)[keyof typeof MediaType];

/** All else in an answer is there only with "success". "denied" is what the app may not see. */
export type GalleryResult = 'success' | 'denied' | 'failed';

/** What the app wants to see. Null is no limit. */
export interface MediaFilter {
  /** The newer end of `date_added`, but in seconds with fractions. */
  readonly startTime: number | null;
  /** The older end. */
  readonly endTime: number | null;
  /** A folder. */
  readonly detectPath: string | null;
  /** Words that the path must not contain, in capital or small letters. */
  readonly excludeLike: readonly string[] | null;
  readonly mediaTypes: readonly MediaType[] | null;
  readonly minWidth: number | null;
  readonly minHeight: number | null;
}

export interface MediaPage {
  readonly result: GalleryResult;
  readonly medias?: readonly GalleryItem[];
  /** How long it has taken, in milliseconds. */
  readonly cost?: number;
}

/** A photo or video. Times are epoch milliseconds. What the phone doesn't know is null, or left out. */
export interface GalleryItem {
  readonly id?: number;
  readonly media_type: MediaType;
  /**
   * When it was taken, which counts for days, moments and bursts, and for the order. By this time and its
   * name the next phone knows a photo again, so both have to be the same there, and in each version of the
   * host. Where nobody knows it, it is the time at which the file was last changed. The time of arrival
   * stands here only if the camera's clock was more than a day ahead: a new phone has got all old photos at
   * once.
   */
  readonly date_added: number;
  readonly date_taken?: number | null;
  /**
   * When its picture was last edited, or else the same as `date_added`. It counts for the days of what the
   * user picks. Phones also call a file modified that was copied, or marked as a favourite: a host that
   * can't tell these apart gives `date_added`.
   */
  readonly date_modified?: number | null;
  /** Only on Android, as the next. */
  readonly path?: string;
  readonly localIdAndroid?: number;
  /** By which an iPhone finds it. */
  readonly localIdentifier?: string;
  /**
   * The name that it was taken with, also once it is edited. An iPhone has to tell it: the next one would
   * offer all photos again.
   */
  readonly display_name?: string;
  readonly mime_type?: string;
  /** Both of the upright picture. */
  readonly width?: number;
  readonly height?: number;
  /** How far the file's picture is turned, in degrees. */
  readonly orientation?: number;
  /** Of an iPhone's video, the size of its cover. */
  readonly thumbnail_info?: { readonly width: number; readonly height: number };
  /** Of a video, in milliseconds. */
  readonly duration?: number | null;
  readonly latitude?: number | null;
  readonly longitude?: number | null;
}

export interface Thumbnail {
  readonly result: GalleryResult;
  /** The path of its file. */
  readonly thumbnail?: string;
  readonly width?: number;
  readonly height?: number;
  /** The MIME type. */
  readonly format?: string;
}

interface MediaKey {
  /** The media's `localIdentifier`. */
  readonly imageKey: string | null;
}
