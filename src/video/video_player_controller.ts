import { ChangeNotifier } from '../platform/change_notifier';
import type { VideoEvent } from '../platform/host_api/page_channels';
import type { LifecycleState } from '../platform/host_api/phone_channel';
import { lifecycle } from '../platform/lifecycle';
import { getStoredFileUrl } from '../shell/network/stored_file';
import { LatestRun } from '../toolkit/latest_run';
import { videoPlayerPlatform } from './video_player_platform';
import { initialValue, type VideoPlayerValue } from './video_player_value';
import type { VideoSource } from './video_source';
import type { VideoStateEvent } from './video_state_event';

/** How often the position is read while a video plays, in milliseconds. */
const tick = 300;

/** Plays one video. A retry gives it another player, and only the newest one counts. */
export class VideoPlayerController extends ChangeNotifier<void> {
  readonly events = new ChangeNotifier<VideoStateEvent>();
  /** The player that views show. */
  textureId: number | undefined;
  isDisposed = false;
  #value = initialValue;
  /** Whether the player takes commands: it has loaded the video, and has not failed since. */
  #canPlay = false;
  #timer: ReturnType<typeof setInterval> | undefined;
  readonly #players = new LatestRun();
  #unfollow: (() => void) | undefined;
  #wasPlaying = false;

  constructor(private readonly source: VideoSource) {
    super();
  }

  get value() {
    return this.#value;
  }

  /** Makes a player in place of an earlier one. It plays as soon as it can, if that is still wanted. */
  async initialize(url: string) {
    const signal = this.#players.start();
    this.#canPlay = false;
    const { isPlaying, fullScreen } = this.#value;
    this.#change({ ...initialValue, duration: undefined, size: undefined, isPlaying, fullScreen });
    if (!this.#unfollow) {
      this.#unfollow = lifecycle.subscribe((state) => this.#followLifecycle(state));
      this.#followLifecycle(lifecycle.state);
    }
    try {
      const dataSource = await this.#findData(url);
      if (signal.aborted) return;
      const textureId = await videoPlayerPlatform.create(dataSource);
      const stopListening = videoPlayerPlatform.videoEventsFor(
        textureId,
        (event) => this.#followPlayer(event),
        (error) => this.#fail(error),
      );
      videoPlayerPlatform.extendEventsFor(textureId, (values) =>
        this.sendEvent({ eventId: 'onStat', values }),
      );
      const release = () => {
        stopListening();
        void videoPlayerPlatform.dispose(textureId);
      };
      if (signal.aborted) return release();
      signal.addEventListener('abort', release);
      this.textureId = textureId;
      this.notify();
    } catch (error) {
      if (!signal.aborted) this.#fail(error);
    }
  }

  play() {
    this.#change({ isPlaying: true });
    if (!this.#canPlay) return;
    this.#tellProgress();
    void videoPlayerPlatform.play(this.#getTextureId());
    this.#startTimer();
  }

  /** One that has ended is still that, and not paused. */
  pause() {
    if (!this.#value.isPlaying) return;
    this.#change({ isPlaying: false });
    if (!this.#canPlay) return;
    this.sendEvent({ eventId: 'onPause' });
    this.#stopTimer();
    void videoPlayerPlatform.pause(this.#getTextureId());
  }

  /** Goes to a position in milliseconds, or to the nearest one that there is. */
  async seekTo(moment: number) {
    if (this.isDisposed) return;
    const { duration } = this.#value;
    if (duration === undefined) throw new Error('The video is not loaded yet');
    const position = Math.max(0, Math.min(moment, duration));
    await videoPlayerPlatform.seekTo(this.#getTextureId(), position);
    this.#change({ position });
  }

  enterFullScreen() {
    this.#change({ fullScreen: true });
  }

  exitFullScreen() {
    this.#change({ fullScreen: false });
  }

  /** Listeners hear it after the step that has sent it. */
  sendEvent(event: VideoStateEvent) {
    queueMicrotask(() => this.events.notify(event));
  }

  dispose() {
    if (this.isDisposed) return;
    this.isDisposed = true;
    this.exitFullScreen();
    this.sendEvent({ eventId: 'onDestroy' });
    this.#canPlay = false;
    this.#stopTimer();
    this.#unfollow?.();
    this.#players.end();
  }

  async #findData(url: string) {
    const { dataSourceType, mute = false } = this.source;
    if (dataSourceType === 'asset') return { asset: url, package: this.source.package, mute };
    if (dataSourceType === 'file') return { uri: `file://${url}`, mute };
    return { uri: await getStoredFileUrl(url), mute };
  }

  #followPlayer(event: VideoEvent) {
    switch (event.event) {
      case 'initialized': {
        const { duration, width, height } = event;
        this.#canPlay = true;
        this.#change({ duration, size: { width, height } });
        void videoPlayerPlatform.setLooping(this.#getTextureId(), this.source.looping ?? false);
        if (this.#value.isPlaying) this.play();
        return this.sendEvent({ eventId: 'onInit' });
      }
      case 'firstFrame': {
        const { width, height } = event;
        return this.#change({ isFirstFrame: true, size: { width, height } });
      }
      case 'onStart':
        return this.sendEvent({ eventId: 'onStart' });
      case 'completed':
        return this.#complete();
      case 'bufferingUpdate':
        return this.#change({ buffered: event.values });
      case 'bufferPercent':
        return this.#change({ percent: event.percent });
      case 'bufferingStart':
        this.#change({ isBuffering: true });
        return this.sendEvent({ eventId: 'onBufferStart' });
      case 'bufferingEnd':
        this.#change({ isBuffering: false });
        return this.sendEvent({ eventId: 'onBufferEnd' });
      case 'onError':
        return this.#fail(event.message);
    }
  }

  /** With looping the player starts again by itself. */
  #complete() {
    const { looping = false } = this.source;
    this.#change({ isPlaying: looping, position: this.#value.duration });
    if (!looping) this.#stopTimer();
    this.sendEvent({ eventId: looping ? 'onLoop' : 'onComplete' });
  }

  /** The views offer to try again. */
  #fail(error: unknown) {
    console.info(`The video can't play: ${error}`);
    this.#canPlay = false;
    this.#stopTimer();
    this.sendEvent({ eventId: 'onError' });
  }

  /** Whoever leaves the app step by step finds the video paused: it may have been hidden meanwhile. */
  #followLifecycle(state: LifecycleState) {
    if (state === 'inactive' || state === 'paused') {
      this.#wasPlaying = this.#value.isPlaying;
      this.pause();
    }
    if (state === 'resumed' && this.#wasPlaying) this.play();
  }

  #startTimer() {
    this.#stopTimer();
    const timer = setInterval(async () => {
      const position = await videoPlayerPlatform.getPosition(this.#getTextureId());
      // Meanwhile it may have been paused.
      if (timer !== this.#timer) return;
      this.#change({ position });
      this.#tellProgress();
    }, tick);
    this.#timer = timer;
  }

  #stopTimer() {
    clearInterval(this.#timer);
    this.#timer = undefined;
  }

  #tellProgress() {
    const { position, duration = 0 } = this.#value;
    this.sendEvent({ eventId: 'onProgressUpdate', position, duration });
  }

  #getTextureId() {
    if (this.textureId === undefined) throw new Error('There is no player yet');
    return this.textureId;
  }

  #change(values: Partial<VideoPlayerValue>) {
    this.#value = { ...this.#value, ...values };
    this.notify();
  }
}
