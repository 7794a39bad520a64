import { reduce } from '../../toolkit/store';
import type { VideoSource } from '../video_source';
import type { ErrorInfo } from '../video_state_event';
import type { StatInfo } from './stat_info';

export type PlayerState =
  'asyncPreparing' | 'initialized' | 'started' | 'paused' | 'completed' | 'error';

/** One playback, as its views see it. */
export interface VideoState {
  readonly videoSource: VideoSource;
  readonly playerState?: PlayerState;
  /** There in the state "error", and only there. */
  readonly errorInfo?: ErrorInfo;
  /** Counts on, whatever the state. */
  readonly statInfo: StatInfo;
}

export class PlayerStateAction {
  constructor(
    readonly playerState: PlayerState,
    readonly errorInfo?: ErrorInfo,
  ) {}
}

export const videoReducers = [
  reduce(PlayerStateAction, (state: VideoState, { playerState, errorInfo }) => {
    // A video that has failed is paused, too.
    const isStillFailed = state.playerState === 'error' && playerState === 'paused';
    return isStillFailed ? state : { ...state, playerState, errorInfo };
  }),
];
