import { answerCalls } from './channels/answer_calls';
import { EventLine } from './channels/event_line';
import type { Messenger } from './channels/messenger';
import { createPageLine } from './channels/page_line';
import type { TextureSource } from './host_api/page_channels';
import { HostFile } from './host_file';
import { loadImage } from './load_image';
import { openFileUrl } from './open_file_url';

/**
 * Holds pictures for the page, each under an integer id. It answers on the channels of a native
 * component, whose pictures could not lie among the page's views.
 *
 * The browser decodes each picture when it is drawn and clears its cache by itself, so "init" and
 * "clearCache" have nothing to do.
 */
export class TextureComponent {
  /** What the app calls it by. */
  readonly messenger: Messenger;
  readonly #line = createPageLine();
  readonly #textures = new Map<number, Texture>();
  #lastId = 0;

  constructor(private readonly findAsset: (path: string, packageName?: string) => string) {
    this.messenger = this.#line.app;
    const channel = 'flarn.jux/textureImage';
    const handler = answerCalls(channel, {
      init: () => {},
      create: (source) => this.#create(source),
      repaint: ({ textureId, dataSource }) => {
        void this.#textures.get(textureId)?.draw(this.#find(dataSource), dataSource.targetWidth);
      },
      dispose: ({ textureId }) => {
        this.#textures.get(textureId)?.dispose();
        this.#textures.delete(textureId);
      },
      clearCache: () => {},
    });
    this.#line.component.handle(channel, handler);
  }

  /** What an `img` shows the texture from. */
  getAddress(textureId: number) {
    return this.#textures.get(textureId)?.address;
  }

  #create(source: TextureSource) {
    const textureId = ++this.#lastId;
    const texture = new Texture(textureId, this.#line.component);
    this.#textures.set(textureId, texture);
    void texture.draw(this.#find(source), source.targetWidth);
    return { textureId };
  }

  #find({ uri, asset, package: packageName }: TextureSource) {
    return uri ?? this.findAsset(asset ?? '', packageName);
  }
}

class Texture {
  /** What the page shows. */
  #shown: Drawing | undefined;
  /** What is on its way to take its place. */
  #next: Drawing | undefined;
  readonly #events: EventLine<`flarn.jux/texture_image/imageEvents${number}`>;

  constructor(id: number, messenger: Messenger) {
    this.#events = new EventLine(`flarn.jux/texture_image/imageEvents${id}`, messenger);
  }

  get address() {
    return this.#shown?.image?.src;
  }

  /** The picture before stays until the new one is there. */
  async draw(uri: string, targetWidth: number | null) {
    if (uri === this.#next?.uri) return;
    this.#next?.use.abort();
    const next: Drawing = { uri, use: new AbortController() };
    this.#next = next;
    try {
      const size = targetWidth ?? 0;
      const file = await openFileUrl(uri, size);
      next.version = file instanceof HostFile ? file.address : file?.lastModified;
      const isShown = uri === this.#shown?.uri && next.version === this.#shown.version;
      if (!isShown) next.image = await loadImage(file ?? uri, next.use.signal, size);
      if (next !== this.#next) return;
      this.#next = undefined;
      if (!next.image) return;
      const event = this.#shown ? 'repainted' : 'initialized';
      this.#shown?.use.abort();
      this.#shown = next;
      const { naturalWidth: width, naturalHeight: height } = next.image;
      void this.#events.tell({ event, width, height });
    } catch (error) {
      next.use.abort();
      if (next !== this.#next) return;
      this.#next = undefined;
      void this.#events.tell({ event: 'imageError', errorDescription: String(error) });
    }
  }

  dispose() {
    this.#next?.use.abort();
    this.#shown?.use.abort();
    this.#next = undefined;
    this.#shown = undefined;
  }
}

/** A picture that a texture shows, or is about to. */
interface Drawing {
  uri: string;
  /** Tells the file, if it is one, from what lay there before. */
  version?: string | number;
  image?: HTMLImageElement;
  /** Ends once the texture needs the picture no longer. */
  use: AbortController;
}
