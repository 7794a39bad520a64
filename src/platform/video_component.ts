import type { Messenger } from './channels/messenger';
import { MethodChannel } from './channels/method_channel';
import { createPageLine } from './channels/page_line';
import { openFileUrl } from './open_file_url';
import { PageVideo } from './page_video';

/** What a player plays: a file of the phone, an address that a page can load, or a packaged video. */
export interface VideoDataSource {
  readonly uri?: string;
  readonly asset?: string;
  readonly package?: string;
  readonly mute: boolean;
}

interface PlayerArguments {
  readonly textureId: number;
  readonly looping: boolean;
  readonly location: number;
}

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
    this.#line.component.handle('flarn.io/juxVideoPlayer', (method, args) =>
      this.#answer(method, args),
    );
  }

  /** Shows a player in that place until the returned function is called, or a newer place has it. */
  showIn(place: HTMLElement, textureId: number) {
    return this.#players.get(textureId)?.video.showIn(place);
  }

  #answer(method: string, args: unknown) {
    switch (method) {
      case 'create':
        return this.#create(args as VideoDataSource);
      case 'setOrientationLandscape':
        return this.#turnScreen('landscape');
      case 'setOrientationPortrait':
        return this.#turnScreen('portrait');
      case 'getCurrentVolumePercent':
        return this.#host.invokeMethod('getVolume');
      case 'getWinCurrentBrightness':
        return this.#host.invokeMethod('getBrightness');
      case 'setSystemVolume':
        return this.#host.invokeMethod('setVolume', args);
      case 'setBrightness':
        return this.#host.invokeMethod('setBrightness', args);
      default:
        return this.#command(method, args as PlayerArguments);
    }
  }

  #create({ uri, asset = '', package: packageName, mute }: VideoDataSource) {
    const textureId = ++this.#lastId;
    const player = new Player(textureId, mute, this.#line.component);
    this.#players.set(textureId, player);
    void player.load(uri ?? this.findAsset(asset, packageName));
    return { textureId };
  }

  #command(method: string, { textureId, ...args }: PlayerArguments) {
    const player = this.#players.get(textureId);
    const video = player?.video;
    switch (method) {
      case 'play':
        return void video?.play();
      case 'pause':
        return video?.pause();
      case 'seekTo':
        return video?.seekTo(args.location);
      case 'position':
        return video?.position ?? 0;
      case 'setLooping':
        if (video) video.isLooping = args.looping;
        return;
      case 'dispose':
        this.#players.delete(textureId);
        return player?.dispose();
    }
  }

  /** A host that can't turn the screen may not know the call. */
  #turnScreen(to: 'landscape' | 'portrait') {
    return this.#host.invokeMethod<boolean>('turnScreen', { to }).catch(() => false);
  }
}

/** A video, and the two channels on which the app hears of it. */
class Player {
  readonly video: PageVideo;
  readonly #extendEvents: EventLine;

  constructor(textureId: number, isMuted: boolean, messenger: Messenger) {
    const events = new EventLine(`flarn.io/videoPlayer/videoEvents${textureId}`, messenger);
    this.#extendEvents = new EventLine(`flarn.io/videoPlayer/extendEvents${textureId}`, messenger);
    this.video = new PageVideo(isMuted, (event) => events.tell(event));
  }

  async load(address: string) {
    try {
      this.video.load((await openFileUrl(address)) ?? address);
    } catch (error) {
      this.video.fail(error);
    }
  }

  dispose() {
    this.video.end();
    this.#extendEvents.tell({ event: 'onStat', values: this.video.figures });
    this.#extendEvents.tell({ event: 'onDestroy' });
  }
}

/** The component's end of an event channel. */
class EventLine {
  readonly #channel: MethodChannel;
  readonly #isHeard: Promise<void>;

  constructor(name: string, messenger: Messenger) {
    this.#channel = new MethodChannel(name, messenger);
    this.#isHeard = new Promise((resolve) => {
      const stopHearing = this.#channel.setMethodCallHandler((method) => {
        if (method === 'listen') resolve();
        else stopHearing();
      });
    });
  }

  /** Who has made a player learns its id first, and can only then listen. */
  async tell(event: object) {
    await this.#isHeard;
    // It fails once nobody listens any more.
    this.#channel.invokeMethod('event', event).catch(() => {});
  }
}
