import { Store } from '../toolkit/store';
import { VideoInit } from './resolver/media_service';
import { VpsController } from './resolver/vps_controller';
import { StatInfo } from './store/stat_info';
import {
  type PlayerState,
  PlayerStateAction,
  type VideoState,
  videoReducers,
} from './store/video_state';
import {
  StatAction,
  type VideoStatObserver,
  videoStatistics,
  videoStatManager,
} from './store/video_statistics';
import { VideoPlayerController } from './video_player_controller';
import type { VideoSource } from './video_source';
import type { ErrorInfo, VideoStateEvent } from './video_state_event';

interface VideoManagerOptions {
  /** Hears each event before the views do. */
  readonly videoEventListener?: (event: VideoStateEvent) => void;
  readonly videoStatObserver?: VideoStatObserver;
}

const playerStates: Partial<Record<VideoStateEvent['eventId'], PlayerState>> = {
  onInit: 'initialized',
  onStart: 'started',
  onPause: 'paused',
  onComplete: 'completed',
};

/** The code of a media id that can't be asked for, as nobody encrypts the request. */
const needsEncryption = -2;

/**
 * One playback: the player with all that is known of it. Its host makes it, shows it in a
 * `VideoShellWidget`, starts it, and destroys it in the end.
 */
export class VideoManager {
  readonly controller: VideoPlayerController;
  readonly store: Store<VideoState>;
  readonly #vpsController: VpsController | undefined;
  /** A media id has none until it is found. */
  #url: string | undefined;

  constructor(
    readonly videoSource: VideoSource,
    { videoEventListener, videoStatObserver }: VideoManagerOptions = {},
  ) {
    const state = { videoSource, statInfo: new StatInfo() };
    this.store = new Store<VideoState>(state, videoReducers, [videoStatistics]);
    this.controller = new VideoPlayerController(videoSource);
    if (videoEventListener) this.controller.events.subscribe(videoEventListener);
    videoStatManager.statObserver = videoStatObserver;
    this.controller.events.subscribe((event) => this.#follow(event));
    if (videoSource.dataSourceType === 'kelo') this.#vpsController = this.#createVpsController();
    else this.#url = videoSource.url;
  }

  /** Whether the video has loaded. */
  isInit() {
    return this.controller.value.duration !== undefined;
  }

  startPlay() {
    this.store.dispatch(new StatAction({ eventId: 'onStartLoading' }));
    this.#play();
  }

  /** Plays from the beginning, after an error. */
  retry() {
    if (this.#url !== undefined) this.store.dispatch(new PlayerStateAction('asyncPreparing'));
    this.#play();
  }

  destroy() {
    if (!this.isInit()) console.info('destroy video has not init');
    this.controller.dispose();
  }

  #play() {
    this.controller.play();
    if (this.#url === undefined) void this.#vpsController?.sendFlvRequest();
    else void this.controller.initialize(this.#url);
  }

  #follow(event: VideoStateEvent) {
    const playerState = playerStates[event.eventId];
    if (playerState) this.store.dispatch(new PlayerStateAction(playerState));
    if (event.eventId === 'onError') {
      this.store.dispatch(new PlayerStateAction('error', event.error ?? { type: 'net' }));
    }
    if (this.videoSource.needStat ?? true) {
      this.store.dispatch(new StatAction(event, this.controller.value));
    }
  }

  /** Without a media service there is nobody to ask. */
  #createVpsController() {
    const { mediaService } = VideoInit;
    if (!mediaService?.encryptAdapter) {
      this.#failToResolve(needsEncryption);
      return;
    }
    return new VpsController(this.videoSource.url, mediaService, {
      callbackSuccess: (_, url) => {
        if (this.controller.isDisposed) return;
        this.#url = url;
        this.store.dispatch(new PlayerStateAction('asyncPreparing'));
        void this.controller.initialize(url);
      },
      callbackFail: (code) => this.#failToResolve(code),
    });
  }

  #failToResolve(code: number) {
    if (this.controller.isDisposed) return;
    const error: ErrorInfo = { type: 'vps', code };
    this.store.dispatch(new PlayerStateAction('error', error));
    this.store.dispatch(new StatAction({ eventId: 'onError', error }));
  }
}
