/** Turns requests into what only the media service can read, and its answers back. */
export interface EncryptAdapter {
  encBytes(bytes: Uint8Array): Promise<Uint8Array | undefined>;
  decBytes(bytes: Uint8Array): Promise<Uint8Array>;
}

/** Where media ids are looked up, and on whose behalf. */
export interface MediaService {
  readonly encryptAdapter?: EncryptAdapter;
  readonly releaseUrl: string;
  readonly testUrl: string;
  readonly isTest?: boolean;
  readonly appId?: string;
  /** Stands between the release address and the app's id. */
  readonly appIdJoin: string;
  /** The host that has a page for each video. */
  readonly pageHost: string;
}

/** An app that plays videos by their media ids names its service here first. This one plays none. */
export const VideoInit: { mediaService?: MediaService } = {};
