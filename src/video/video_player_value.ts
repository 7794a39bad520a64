/** What is known of a video that plays. Times are milliseconds. */
export interface VideoPlayerValue {
  /** Known as soon as the video can play. */
  readonly duration?: number;
  /** In pixels. */
  readonly size?: { readonly width: number; readonly height: number };
  readonly position: number;
  /** What is loaded, as ranges. The first one is around the position. */
  readonly buffered: readonly (readonly [start: number, end: number])[];
  /** Whether it is to play, also while it still loads. */
  readonly isPlaying: boolean;
  readonly isBuffering: boolean;
  /** How much is loaded of what comes next, while it buffers. */
  readonly percent: number;
  /** Whether there is a picture to show. */
  readonly isFirstFrame: boolean;
  /** Whether it is to fill the screen. */
  readonly fullScreen: boolean;
}

export const initialValue: VideoPlayerValue = {
  position: 0,
  buffered: [],
  isPlaying: false,
  isBuffering: false,
  percent: 0,
  isFirstFrame: false,
  fullScreen: false,
};
