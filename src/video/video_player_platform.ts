import { EventChannel } from '../platform/channels/event_channel';
import { MethodChannel } from '../platform/channels/method_channel';
import type { VideoEvent } from '../platform/page_video';
import { VideoComponent, type VideoDataSource } from '../platform/video_component';
import { assetUrl } from '../ui/asset_url';

/** What a player tells after it has been disposed. */
type ExtendEvent = { event: 'onStat'; values: Record<string, string> } | { event: 'onDestroy' };

/** The player component as the app calls it. Each player has the id of the texture it draws into. */
class VideoPlayerPlatform {
  readonly #component = new VideoComponent(assetUrl);
  readonly #channel = new MethodChannel('flarn.io/juxVideoPlayer', this.#component.messenger);

  /** Gives the new player's id. */
  async create(dataSource: VideoDataSource) {
    const answer = await this.#channel.invokeMethod<{ textureId: number }>('create', dataSource);
    return answer.textureId;
  }

  async play(textureId: number) {
    await this.#channel.invokeMethod('play', { textureId });
  }

  async pause(textureId: number) {
    await this.#channel.invokeMethod('pause', { textureId });
  }

  async dispose(textureId: number) {
    await this.#channel.invokeMethod('dispose', { textureId });
  }

  async setLooping(textureId: number, looping: boolean) {
    await this.#channel.invokeMethod('setLooping', { textureId, looping });
  }

  /** Positions are milliseconds. */
  async seekTo(textureId: number, location: number) {
    await this.#channel.invokeMethod('seekTo', { textureId, location });
  }

  getPosition(textureId: number) {
    return this.#channel.invokeMethod<number>('position', { textureId });
  }

  /** Turns the phone's screen, and tells whether it has. */
  setOrientationLandscape() {
    return this.#channel.invokeMethod<boolean>('setOrientationLandscape');
  }

  setOrientationPortrait() {
    return this.#channel.invokeMethod<boolean>('setOrientationPortrait');
  }

  /** The phone's volume and the brightness of its screen go from 0 to 1. */
  async setSystemVolume(percent: number) {
    await this.#channel.invokeMethod('setSystemVolume', { percent });
  }

  async setBrightness(percent: number) {
    await this.#channel.invokeMethod('setBrightness', { percent });
  }

  getCurrentVolumePercent() {
    return this.#channel.invokeMethod<number>('getCurrentVolumePercent');
  }

  getWinCurrentBrightness() {
    return this.#channel.invokeMethod<number>('getWinCurrentBrightness');
  }

  /** Hears of a player until the returned function is called. */
  videoEventsFor(
    textureId: number,
    onEvent: (event: VideoEvent) => void,
    onError: (error: unknown) => void,
  ) {
    const name = `flarn.io/videoPlayer/videoEvents${textureId}`;
    const channel = new EventChannel(name, this.#component.messenger);
    return channel.listen((event) => onEvent(event as VideoEvent), onError);
  }

  /** Hears how well a player has played, once it has been disposed. */
  extendEventsFor(textureId: number, onStat: (values: Record<string, string>) => void) {
    const name = `flarn.io/videoPlayer/extendEvents${textureId}`;
    const channel = new EventChannel(name, this.#component.messenger);
    const stopListening = channel.listen((message) => {
      const event = message as ExtendEvent;
      if (event.event === 'onStat') onStat(event.values);
      else stopListening();
    });
  }

  /** Shows a player in that place until the returned function is called, or a newer place has it. */
  showIn(place: HTMLElement, textureId: number) {
    return this.#component.showIn(place, textureId);
  }
}

export const videoPlayerPlatform = new VideoPlayerPlatform();
