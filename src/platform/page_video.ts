import { device } from './device';
import type { VideoEvent } from './host_api/page_channels';

/** How long a player may wait until it says so: each start and each jump take a moment. */
const unseenWait = 300;

/** What has to be loaded to play on, in seconds. */
const lookahead = 2;

/** After so many seconds in which nothing arrives, a video has failed. */
const patience = 15;

/** So long may the phone need to find or make its file. */
const preparationTime = 120;

/** One `video` element, which tells what it does in the words of a native player. */
export class PageVideo {
  isLooping = false;
  /** How the playing went, in milliseconds and pictures. There once it has ended. */
  figures: Record<string, string> = {};
  /** Whether it is to play, though the browser may not let it. */
  #isWanted = false;
  /** The browser lets it play only without its sound. */
  #isSilenced = false;
  readonly #element = document.createElement('video');
  /** Those that want to show it. The last one does. */
  #places: HTMLElement[] = [];
  readonly #use = new AbortController();
  readonly #createdAt = performance.now();
  #firstFrameTime: number | undefined;
  /** What it waits for now is not there since then. */
  #wait: { since: number; isTold: boolean } | undefined;
  #waited = 0;
  /** How long it has needed what doesn't arrive. */
  #silentSeconds = 0;

  constructor(
    private readonly isMuted: boolean,
    private readonly tell: (event: VideoEvent) => void,
  ) {
    const element = this.#element;
    element.preload = 'auto';
    element.playsInline = true;
    // Whoever shows it chooses its shape.
    element.style.cssText = 'display: block; width: 100%; height: 100%; object-fit: fill';
    this.#followElement();
    this.#watchArrivals();
    this.#updateSound();
    this.#use.signal.addEventListener(
      'abort',
      device.subscribe(() => this.#updateSound()),
    );
  }

  get position() {
    return toMilliseconds(this.#element.currentTime);
  }

  load(source: Blob | string) {
    if (this.#use.signal.aborted) return;
    this.#silentSeconds = 0;
    if (typeof source === 'string') {
      this.#element.src = source;
      return;
    }
    const address = URL.createObjectURL(source);
    this.#use.signal.addEventListener('abort', () => URL.revokeObjectURL(address));
    this.#element.src = address;
  }

  async play() {
    if (this.#use.signal.aborted) return;
    this.#isWanted = true;
    try {
      await this.#element.play();
    } catch (error) {
      const isRefused = error instanceof DOMException && error.name === 'NotAllowedError';
      if (isRefused && !this.#isSilenced) this.#playSilently();
    }
  }

  pause() {
    this.#isWanted = false;
    this.#element.pause();
  }

  seekTo(position: number) {
    this.#element.currentTime = position / 1000;
  }

  /**
   * Shows the video in that place until the returned function is called, or another place asks for
   * it. It moves in one step, since the browser pauses a video that is out of the page for a turn.
   */
  showIn(place: HTMLElement) {
    const show = () => this.#places.at(-1)?.append(this.#element);
    this.#places.push(place);
    show();
    return () => {
      const isShown = place === this.#places.at(-1);
      this.#places = this.#places.filter((other) => other !== place);
      if (isShown) show();
    };
  }

  /** The video has failed: it tells that, and nothing after it. */
  fail(error: unknown) {
    if (this.#use.signal.aborted) return;
    this.tell({ event: 'onError', message: String(error) });
    this.end();
  }

  /** Gives back all that the browser holds for it. */
  end() {
    if (this.#use.signal.aborted) return;
    this.#endWaiting();
    this.figures = {
      ...(this.#firstFrameTime && { first_frame_time: String(this.#firstFrameTime) }),
      waiting_time: String(Math.round(this.#waited)),
      dropped_frames: String(this.#element.getVideoPlaybackQuality().droppedVideoFrames),
    };
    this.#use.abort();
    this.#element.removeAttribute('src');
    this.#element.load();
  }

  #followElement() {
    const element = this.#element;
    const on = (type: string, listener: () => void) =>
      element.addEventListener(type, listener, { signal: this.#use.signal });

    on('loadedmetadata', () => {
      const { duration, videoWidth: width, videoHeight: height } = element;
      // What can't be decoded plays as sound alone.
      if (width === 0) this.fail('The video has no picture');
      else this.tell({ event: 'initialized', duration: toMilliseconds(duration), width, height });
    });
    on('loadeddata', () => {
      this.#firstFrameTime = Math.round(performance.now() - this.#createdAt);
      const { videoWidth: width, videoHeight: height } = element;
      this.tell({ event: 'firstFrame', width, height });
    });
    on('play', () => this.tell({ event: 'onStart' }));
    on('ended', () => {
      this.#isWanted = false;
      this.tell({ event: 'completed' });
      // The element's own loop would hide each end.
      if (this.isLooping) void this.play();
    });
    on('waiting', () => this.#startWaiting());
    on('canplay', () => this.#endWaiting());
    for (const type of ['progress', 'seeked', 'waiting']) on(type, () => this.#tellBuffer());
    on('error', () => this.fail(element.error?.message));
  }

  #startWaiting() {
    if (this.#wait) return;
    const wait = { since: performance.now(), isTold: false };
    this.#wait = wait;
    setTimeout(() => {
      if (wait !== this.#wait) return;
      wait.isTold = true;
      this.tell({ event: 'bufferingStart' });
    }, unseenWait);
  }

  #endWaiting() {
    if (!this.#wait) return;
    const { since, isTold } = this.#wait;
    this.#wait = undefined;
    this.#waited += performance.now() - since;
    if (isTold) this.tell({ event: 'bufferingEnd' });
  }

  #tellBuffer() {
    const { currentTime: now, duration } = this.#element;
    const range = this.#getLoadedRange();
    const values = range && ([toMilliseconds(range[0]), toMilliseconds(range[1])] as const);
    this.tell({ event: 'bufferingUpdate', values: values ? [values] : [] });
    const needed = Math.min(lookahead, duration - now);
    const loaded = range ? range[1] - now : 0;
    const percent = needed > 0 ? Math.round(100 * Math.min(loaded / needed, 1)) : 100;
    this.tell({ event: 'bufferPercent', percent });
  }

  /** Around the position, in seconds. */
  #getLoadedRange() {
    const { buffered, currentTime: now } = this.#element;
    for (let index = 0; index < buffered.length; index++) {
      const [start, end] = [buffered.start(index), buffered.end(index)];
      if (start <= now && now <= end) return [start, end] as const;
    }
  }

  /** The browser would wait for ever. */
  #watchArrivals() {
    const element = this.#element;
    const { signal } = this.#use;
    const hear = () => {
      this.#silentSeconds = 0;
    };
    element.addEventListener('progress', hear, { signal });
    // Counted in turns, which a phone skips while the app sleeps in the background.
    const timer = setInterval(() => {
      // A paused one need not load further than its size.
      const needed = element.paused ? element.HAVE_METADATA : element.HAVE_FUTURE_DATA;
      this.#silentSeconds = element.readyState < needed ? this.#silentSeconds + 1 : 0;
      const limit = element.hasAttribute('src') ? patience : preparationTime;
      if (this.#silentSeconds === limit) this.fail('Nothing arrives');
    }, 1000);
    signal.addEventListener('abort', () => clearInterval(timer));
  }

  /** Until the first touch, which counts for the browser only once the finger is up again. */
  #playSilently() {
    this.#isSilenced = true;
    this.#updateSound();
    void this.play();
    const { signal } = this.#use;
    const listen = () => {
      this.#isSilenced = false;
      this.#updateSound();
      // On a phone that is low on power not even a silent video may start by itself.
      if (this.#isWanted) void this.play();
    };
    document.addEventListener('click', listen, { capture: true, once: true, signal });
  }

  #updateSound() {
    this.#element.muted = this.isMuted || this.#isSilenced;
    this.#element.volume = device.volume;
  }
}

/** A recording may not tell how long it is: then it counts as 0. */
const toMilliseconds = (seconds: number) => (seconds < Infinity ? Math.round(seconds * 1000) : 0);
