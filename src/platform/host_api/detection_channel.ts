import type { Later } from './patterns';

export interface DetectionChannel {
  toHost: {
    detectBaby(media: DetectionRequest): Later<{ data: Detection }>;

    // Only on Android: the host decodes ahead what it will be asked for next.

    initMediaCache(strategy: CacheStrategy & { threads: number }): void;
    updateMediaCacheStrategy(strategy: CacheStrategy): void;
    addMediaCache(keys: { mediaList: readonly string[] }): void;
    removeMediaCache(keys: { mediaList: readonly string[] }): void;
    resetMediaCache(): void;
  };
}

export interface DetectionRequest {
  /** On an iPhone the media's `localIdentifier`. */
  readonly mediaPath: string;
  /** The longest side of what the model gets to see, in pixels. */
  readonly mediaSize: number;
  readonly videoStrategy?: VideoStrategy;
  /** Whom to look for. Empty lists are for any baby. */
  readonly babyGender: readonly JuxKpxBabyGender[];
  /** In years. */
  readonly babyAge: readonly number[];
  /** Under which it has been decoded ahead, or empty. */
  readonly mediaCacheKey: string;
  readonly threads: number;

  // For the model itself

  readonly modelType: number;
  readonly forwardType: number;
  readonly modelConfig: Record<string, unknown> | null;
}

export const JuxKpxBabyGender = { Boy: 1, Girl: 2 } as const;
export type JuxKpxBabyGender = (typeof JuxKpxBabyGender)[keyof typeof JuxKpxBabyGender];

/** Which frames of a video are looked at. Times are milliseconds. */
export interface VideoStrategy {
  /** The cover, if there is one already. */
  readonly thumbnailPath?: string | null;
  readonly skip: number;
  readonly precise: boolean;
  readonly count: number;
  readonly spacing: number;
  readonly minProb: number;
}

interface CacheStrategy {
  readonly mediaSize: number;
  readonly videoStrategy: VideoStrategy | null;
}

export interface Detection {
  /** How likely the media shows a baby, from 0 to 1. Empty if it can't be looked at. */
  readonly result: readonly number[];

  // The rest is for those who watch over the detection.

  /** Times are milliseconds. */
  readonly detectCost?: number;
  readonly decodeCost?: number;
  readonly totalCost?: number;
  /** Which frame of a video has decided. */
  readonly detectIndex?: number;
  /** The size of what the model has seen, as "512x384". */
  readonly resolution?: string;
  /** What it has found there, in words of its own. */
  readonly list?: readonly unknown[];
}
