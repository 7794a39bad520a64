/**
 * The host keeps a record of each file on its way, also over restarts. After a start of the app and
 * after a login all of them rest until the app resumes them.
 */
export interface UploadChannel {
  toHost: {
    setupConfig(configuration: UploadConfiguration): void;
    /** Only on an iPhone: how many files go out at a time from now on. */
    setupRealTimeConifg(width: { maxCount: number }): void;
    /** Gives a record for each file, in their order. One that the host can't take has an empty id. */
    createUpload(batch: UploadBatch): { data: readonly CreatedUpload[] };
    /** Resuming a failed file begins it anew. Of one that has arrived or is unknown it brings a report. */
    handleUpload(command: UploadCommand): void;
    /** Forgets the files, and takes back what the server has of them. A video takes its cover along. */
    deleteUpload(records: { record_ids: readonly string[] }): void;
  };
  toApp: {
    onUploadStateChange(report: UploadReport): void;
    onUploadSessionStateChange(report: object): void;
  };
}

export const UploadState = {
  Failed: -1,
  Created: 0,
  Started: 1,
  /** The host holds the file back. */
  Pending: 2,
  Uploaded: 3,
} as const;
export type UploadState = (typeof UploadState)[keyof typeof UploadState];

export interface UploadConfiguration {
  // The server's addresses for the steps of an upload. The host fills in their client parameters, and
  // signs its requests like the app's own (`AccountChannel`). `phone/uploader/send_file.ts` takes the steps.

  /** Asks which pieces of a file the server wants. */
  readonly CONFIG_PRE_URL: string;
  /** Takes a piece. */
  readonly CONFIG_AUTH_URL: string;
  readonly CONFIG_FINISH_URL: string;
  readonly CONFIG_ABORT_URL: string;
  /** For whom it uploads. */
  readonly CONFIG_BIZ_ID: string;
  /** How many files go out at a time. */
  readonly CONFIG_THREAD_COUNT: number;
  readonly CONFIG_WIFI_ONLY: boolean;
  readonly CONFIG_COMPRESS: boolean;
  readonly CONFIG_SOFTWARE_COMPRESS: boolean;
  /** Whether the newest moments go first. */
  readonly CONFIG_DESC_ORDER: boolean;
  readonly CONFIG_SPEED_LIMIT: boolean;
}

export interface UploadBatch {
  readonly data: readonly UploadRequest[];
  /** Whether the files wait until they are resumed. */
  readonly pause: boolean;
  readonly order: boolean;
  readonly wifi_only: boolean;
}

export interface UploadCommand {
  readonly action: 'pause' | 'resume';
  readonly record_ids: readonly string[];
  readonly wifi_only: boolean;
}

/**
 * A file on its way to a moment. A video follows its cover, which is an image of its own.
 *
 * The host may have made the file for the app, and cleared it since because the phone was full. Then it
 * makes it anew, as it also makes a cover that the app has never needed.
 */
export interface UploadRequest {
  readonly source: string;
  /** The family. */
  readonly space_id: string;
  readonly parent_type: 'moment';
  /** The moment. */
  readonly parent_id: string;
  /** When the moment was, in epoch milliseconds. */
  readonly parent_time: number | null;
  readonly file_type: 'image' | 'video';
  readonly ext_info: {
    readonly is_video_cover: boolean;
    readonly width?: number;
    readonly height?: number;
    /** Of a video, in milliseconds. */
    readonly duration: number;
    readonly latitude: number | null;
    readonly longitude: number | null;
    readonly photo_time?: number;
  };
  /** The media's. On an iPhone it counts only where the app has the file: `is_iCloud` is false. */
  readonly file_path?: string;
  /** Only on Android, and only for covers: the file that `loadThumbnail` has given, if it was asked. */
  readonly video_cover_file_path?: string;

  // Only on an iPhone

  /** The media's `localIdentifier`. */
  readonly local_identity?: string;
  /** Whether the host has to find the file by that, since the app has none. */
  readonly is_iCloud?: boolean;
}

interface CreatedUpload {
  readonly record_id: string;
  readonly ext_info: { readonly is_video_cover: boolean };
}

/** What becomes of a file. One unknown to the host has failed, and has no family and no moment. */
export interface UploadReport {
  readonly record_id: string;
  readonly space_id: string;
  readonly parent_id: string;
  readonly state: UploadState;
  /** The file's id on the server, once it has arrived. */
  readonly fid: string;
  /** The MIME type. */
  readonly content_type: string;
  /**
   * 0 without an answer, 1 when the photo or video itself is gone from the gallery, else the server's
   * status. After a 1 the moment may do without it, so what the app may not see for now gets a 0.
   */
  readonly fail_code: number;
  readonly fail_msg: string;
  readonly total_size: number;
  /** These three in milliseconds. */
  readonly total_time: number;
  readonly compress_time: number;
  readonly icloud_download_time: number;
}
