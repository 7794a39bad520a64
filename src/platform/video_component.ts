import { answerCalls } from './channels/answer_calls';
import { EventLine } from './channels/event_line';
import type { Messenger } from './channels/messenger';
import { MethodChannel } from './channels/method_channel';
import { createPageLine } from './channels/page_line';
import type { VideoSource } from './host_api/page_channels';
import { HostFile } from './host_file';
import { openFileUrl } from './open_file_url';
import { PageVideo } from './page_video';

/**
 * Plays videos in the page, each under an integer id. It answers on the channels of a native
 * component, whose pictures could not lie among the page's views. Calls are answered at once, also
 * those for a player that is gone. What belongs to the whole phone it asks of the host.
 */
export class VideoComponent {
  /** What the app calls it by. */
  readonly messenger: Messenger;
  readonly #line = createPageLine();
  readonly #host = new MethodChannel('host');
  readonly #players = new Map<number, Player>();
  #lastId = 0;

  constructor(private readonly findAsset: (path: string, packageName?: string) => string) {
    this.messenger = this.#line.app;
    const channel = 'flarn.io/juxVideoPlayer';
    const find = (textureId: number) => this.#players.get(textureId)?.video;
    const handler = answerCalls(channel, {
      create: (source) => this.#create(source),
      play: ({ textureId }) => void find(textureId)?.play(),
      pause: ({ textureId }) => find(textureId)?.pause(),
      setLooping: ({ textureId, looping }) => {
        const video = find(textureId);
        if (video) video.isLooping = looping;
      },
      seekTo: ({ textureId, location }) => find(textureId)?.seekTo(location),
      position: ({ textureId }) => find(textureId)?.position ?? 0,
      dispose: ({ textureId }) => {
        this.#players.get(textureId)?.dispose();
        this.#players.delete(textureId);
      },
      setOrientationLandscape: () => this.#turnScreen('landscape'),
      setOrientationPortrait: () => this.#turnScreen('portrait'),
      getCurrentVolumePercent: () => this.#host.invokeMethod('getVolume'),
      setSystemVolume: (sound) => this.#host.invokeMethod('setVolume', sound),
      getWinCurrentBrightness: () => this.#host.invokeMethod('getBrightness'),
      setBrightness: (light) => this.#host.invokeMethod('setBrightness', light),
    });
    this.#line.component.handle(channel, handler);
  }

  /** Shows a player in that place until the returned function is called, or a newer place has it. */
  showIn(place: HTMLElement, textureId: number) {
    return this.#players.get(textureId)?.video.showIn(place);
  }

  #create({ uri, asset = '', package: packageName, mute }: VideoSource) {
    const textureId = ++this.#lastId;
    const player = new Player(textureId, mute, this.#line.component);
    this.#players.set(textureId, player);
    void player.load(uri ?? this.findAsset(asset, packageName));
    return { textureId };
  }

  /** A host that can't turn the screen may not know the call. */
  #turnScreen(to: 'landscape' | 'portrait') {
    return this.#host.invokeMethod('turnScreen', { to }).catch(() => false);
  }
}

/** A video, and the two channels on which the app hears of it. */
class Player {
  readonly video: PageVideo;
  readonly #endEvents: EventLine<`flarn.io/videoPlayer/extendEvents${number}`>;

  constructor(textureId: number, isMuted: boolean, messenger: Messenger) {
    const events = new EventLine(`flarn.io/videoPlayer/videoEvents${textureId}`, messenger);
    this.#endEvents = new EventLine(`flarn.io/videoPlayer/extendEvents${textureId}`, messenger);
    this.video = new PageVideo(isMuted, (event) => events.tell(event));
  }

  async load(address: string) {
    try {
      const file = await openFileUrl(address);
      this.video.load(file instanceof HostFile ? file.address : (file ?? address));
    } catch (error) {
      this.video.fail(error);
    }
  }

  dispose() {
    this.video.end();
    void this.#endEvents.tell({ event: 'onStat', values: this.video.figures });
    void this.#endEvents.tell({ event: 'onDestroy' });
  }
}
