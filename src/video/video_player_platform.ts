import { EventChannel } from '../platform/channels/event_channel';
import { MethodChannel } from '../platform/channels/method_channel';
import type { VideoEvent, VideoSource } from '../platform/host_api/page_channels';
import { VideoComponent } from '../platform/video_component';
import { assetUrl } from '../ui/asset_url';

/** The player component as the app calls it. Each player has the id of the texture it draws into. */
class VideoPlayerPlatform {
  readonly #component = new VideoComponent(assetUrl);
  readonly #channel = new MethodChannel('flarn.io/juxVideoPlayer', this.#component.messenger);

  /** Gives the new player's id. */
  async create(dataSource: VideoSource) {
    const answer = await this.#channel.invokeMethod('create', dataSource);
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
    return this.#channel.invokeMethod('position', { textureId });
  }

  /** Turns the phone's screen, and tells whether it has. */
  setOrientationLandscape() {
    return this.#channel.invokeMethod('setOrientationLandscape');
  }

  setOrientationPortrait() {
    return this.#channel.invokeMethod('setOrientationPortrait');
  }

  /** The phone's volume and the brightness of its screen go from 0 to 1. */
  async setSystemVolume(percent: number) {
    await this.#channel.invokeMethod('setSystemVolume', { percent });
  }

  async setBrightness(percent: number) {
    await this.#channel.invokeMethod('setBrightness', { percent });
  }

  getCurrentVolumePercent() {
    return this.#channel.invokeMethod('getCurrentVolumePercent');
  }

  getWinCurrentBrightness() {
    return this.#channel.invokeMethod('getWinCurrentBrightness');
  }

  /** Hears of a player until the returned function is called. */
  videoEventsFor(
    textureId: number,
    onEvent: (event: VideoEvent) => void,
    onError: (error: unknown) => void,
  ) {
    const name = `flarn.io/videoPlayer/videoEvents${textureId}` as const;
    return new EventChannel(name, this.#component.messenger).listen(onEvent, onError);
  }

  /** Hears how well a player has played, once it has been disposed. */
  extendEventsFor(textureId: number, onStat: (values: Record<string, string>) => void) {
    const name = `flarn.io/videoPlayer/extendEvents${textureId}` as const;
    const channel = new EventChannel(name, this.#component.messenger);
    const stopListening = channel.listen((event) => {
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
