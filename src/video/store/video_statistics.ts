/*
 * Turns the events of a playback into reports for the observer. `VideoManager` dispatches a
 * `StatAction` for each event, and the interceptor either updates the playback's `StatInfo` or
 * builds a record from it. `StatInfo` is changed in place, so the counts outlast changes of the
 * player state. A start is reported on loading and on each error, an end only once a duration is
 * known.
 */
import { intercept, type Store } from '../../toolkit/store';
import type { VideoPlayerValue } from '../video_player_value';
import type { ErrorInfo, VideoStateEvent } from '../video_state_event';
import type { VideoState } from './video_state';

/** What goes out with one report. */
type VideoRecord = Record<string, string | undefined>;

/** Reports how videos play. Each report comes with what the video's host has added to the source. */
export interface VideoStatObserver {
  /** The video has loaded, or has failed. */
  onVideoPlay(record: VideoRecord, extra?: VideoRecord): void;
  /**
   * The playback is destroyed, after its duration was known at some time.
   */
  onVideoStop?(record: VideoRecord, extra?: VideoRecord): void;
  /** Somebody has tapped the controls. */
  onVideoClick?(record: VideoRecord, extra?: VideoRecord): void;
  /**
   * Gets the values of an "onStat" event as they are.
   */
  onVideoPerformance(record: VideoRecord, extra?: VideoRecord): void;
}

/** The observer of the newest playback hears of all. */
export const videoStatManager: { statObserver?: VideoStatObserver } = {};

export class StatAction {
  constructor(
    readonly event: VideoStateEvent,
    readonly playerValue?: VideoPlayerValue,
  ) {}
}

/**
 * A play time above this, 86,400,000 ms, is not believed: the report gives the duration instead.
 */
const day = 24 * 60 * 60 * 1000;

export const videoStatistics = intercept(
  StatAction,
  (store: Store<VideoState>, { event, playerValue }) => {
    const { statInfo, videoSource } = store.state;
    const { statObserver } = videoStatManager;
    const { extra } = videoSource;
    const duration = playerValue?.duration;

    switch (event.eventId) {
      case 'onStartLoading':
        // A retry does not dispatch this event, so its load time still counts from the first
        // start.
        statInfo.loadStartTime = Date.now();
        break;
      case 'onInit':
        reportStart(store, duration);
        break;
      case 'onProgressUpdate':
        // Adds the time since the last progress. The first one after a pause, an end or an error
        // adds 0 and only sets the starting point.
        statInfo.countPlayTime();
        statInfo.currentPos = event.position;
        break;
      case 'onPause':
        console.info(`video-stat before pause ${statInfo.playTime}`);
        statInfo.endPlayTime();
        console.info(`video-stat after pause ${statInfo.playTime}`);
        break;
      case 'onComplete':
        statInfo.endPlayTime();
        break;
      case 'onLoop':
        statInfo.loop++;
        break;
      case 'onContinue':
        // Keeps the play time reached so far, which the last report gives beside the total.
        statInfo.listPlayTime = statInfo.playTime;
        break;
      case 'onError':
        statInfo.endPlayTime();
        // Has to come before the report, which reads the result and the code from `statInfo`.
        takeError(store, event.error);
        reportStart(store, duration);
        break;
      case 'onPanelClick':
        statObserver?.onVideoClick?.(
          { play_pos: String(statInfo.currentPos), result: event.result },
          extra,
        );
        break;
      case 'onStat':
        statObserver?.onVideoPerformance(event.values, extra);
        break;
      case 'onDestroy':
        reportStop(store);
    }
  },
);

function takeError({ state: { statInfo } }: Store<VideoState>, error: ErrorInfo | undefined) {
  if (error) statInfo.result = error.type === 'net' ? '100' : '101';
  statInfo.code = String(error?.code ?? -1);
}

function reportStart({ state }: Store<VideoState>, duration: number | undefined) {
  const { statInfo, videoSource } = state;
  const { extra } = videoSource;
  // A failed player may know no duration, and then the one from an earlier load stays.
  statInfo.duration = duration ?? statInfo.duration;
  statInfo.currentPos = 0;
  // A media id that can't be asked for fails in the manager's constructor, before any loading has
  // begun. Its load time is then about 0.
  const { result = '0', code = '-1', loadStartTime = Date.now() } = statInfo;
  const record = {
    result,
    auto: '0',
    play_pos: '0',
    code,
    load_time: String(Date.now() - loadStartTime),
    video_dur: statInfo.duration?.toString(),
    ...extra,
  };
  // The host's values go out twice, within the record and beside it. In the record they come last,
  // so they win over fields of the same name.
  videoStatManager.statObserver?.onVideoPlay(record, extra);
}

function reportStop({ state: { statInfo, videoSource } }: Store<VideoState>) {
  const { duration, playTime, currentPos, loop, listPlayTime } = statInfo;
  // It has never loaded.
  if (duration === undefined) return;
  const record = {
    auto: '0',
    play_pos: String(currentPos),
    video_dur: String(duration),
    play_tm: String(playTime > day ? duration : playTime),
    loop: String(loop),
    list_play_tm: String(listPlayTime),
  };
  videoStatManager.statObserver?.onVideoStop?.(record, videoSource.extra);
}
