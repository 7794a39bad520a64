/** Why a video can't play: the player has failed, or a media id has led to no address. */
export interface ErrorInfo {
  readonly type: 'net' | 'vps';
  readonly code?: number;
}

/** What a tap on a panel has done. */
type ClickResult = 'play' | 'pause' | 'seek' | 'none';

/** What happens to a playback, for its host and for the statistics. Times are milliseconds. */
export type VideoStateEvent =
  | {
      readonly eventId:
        | 'onStartLoading'
        | 'onInit'
        | 'onStart'
        | 'onPause'
        | 'onContinue'
        | 'onBufferStart'
        | 'onBufferEnd'
        | 'onLoop'
        | 'onComplete'
        | 'onDestroy';
    }
  | { readonly eventId: 'onProgressUpdate'; readonly position: number; readonly duration: number }
  | { readonly eventId: 'onPanelClick'; readonly result: ClickResult }
  /** Without an info it is the player that has failed. */
  | { readonly eventId: 'onError'; readonly error?: ErrorInfo }
  /** How well it has played. */
  | { readonly eventId: 'onStat'; readonly values: Readonly<Record<string, string>> };
