export interface TextureChannel {
  toHost: {
    init(): void;
    /** Events tell when the picture is there. */
    create(source: TextureSource): { textureId: number };
    /** The picture before stays until the new one is there. */
    repaint(change: { textureId: number; dataSource: TextureSource }): void;
    dispose(texture: { textureId: number }): void;
    clearCache(): void;
  };
}

/** A file of the phone ("file://" and its path), an address that a page can load, or a packaged picture. */
export interface TextureSource {
  readonly uri?: string;
  readonly asset?: string;
  readonly package?: string;
  /** The size to decode it to. */
  readonly targetWidth: number | null;
  readonly targetHeight: number | null;
}

export type TextureEvent =
  /** 1 if the picture was there at once. */
  | { event: 'initialized'; width: number; height: number; synchronouslyLoaded?: 0 | 1 }
  | { event: 'repainted'; width: number; height: number }
  /** How far a picture from the network is. */
  | { event: 'imageChunk'; cumulativeBytesLoaded: number; expectedTotalBytes: number }
  | { event: 'imageError'; errorDescription: string };

/** Calls for a player that is gone do nothing. */
export interface VideoChannel {
  toHost: {
    create(source: VideoSource): { textureId: number };
    play(player: PlayerId): void;
    pause(player: PlayerId): void;
    setLooping(player: PlayerId & { looping: boolean }): void;
    /** Positions are milliseconds. */
    seekTo(player: PlayerId & { location: number }): void;
    position(player: PlayerId): number;
    dispose(player: PlayerId): void;

    // What belongs to the whole phone. Volume and brightness go from 0 to 1.

    /** Both tell whether the screen has turned. */
    setOrientationLandscape(): boolean;
    setOrientationPortrait(): boolean;
    getCurrentVolumePercent(): number;
    setSystemVolume(sound: { percent: number }): void;
    getWinCurrentBrightness(): number;
    setBrightness(light: { percent: number }): void;
  };
}

interface PlayerId {
  readonly textureId: number;
}

/** A file of the phone, an address that a page can load, or a packaged video. */
export interface VideoSource {
  readonly uri?: string;
  readonly asset?: string;
  readonly package?: string;
  readonly mute: boolean;
}

/** What a video tells of itself. Times are milliseconds. */
export type VideoEvent =
  | { event: 'initialized'; duration: number; width: number; height: number }
  /** The first picture is there, though nobody may see it yet. */
  | { event: 'firstFrame'; width: number; height: number }
  | { event: 'onStart' | 'completed' | 'bufferingStart' | 'bufferingEnd' }
  /** Start and end of what is loaded around the position. */
  | { event: 'bufferingUpdate'; values: (readonly [start: number, end: number])[] }
  /** How much is loaded of what comes next. */
  | { event: 'bufferPercent'; percent: number }
  | { event: 'onError'; message: string };

/** What a player tells after it has been disposed: how well it has played. */
export type VideoEndEvent =
  { event: 'onStat'; values: Record<string, string> } | { event: 'onDestroy' };
