import type { Messenger } from './channels/messenger';
import { MethodChannel } from './channels/method_channel';
import { createPageLine } from './channels/page_line';
import { loadImage } from './load_image';
import { openFileUrl } from './open_file_url';

/** What a texture shows: a file of the phone, an address that a page can load, or a packaged picture. */
interface Source {
  uri?: string;
  asset?: string;
  package?: string;
  targetWidth?: number | null;
}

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
    this.#line.component.handle('flarn.jux/textureImage', (method, args) => {
      if (method === 'create') return this.#create(args as Source);
      if (method === 'repaint') this.#repaint(args as { textureId: number; dataSource: Source });
      if (method === 'dispose') this.#dispose(args as { textureId: number });
    });
  }

  /** What an `img` shows the texture from. */
  getAddress(textureId: number) {
    return this.#textures.get(textureId)?.address;
  }

  #create(source: Source) {
    const textureId = ++this.#lastId;
    const texture = new Texture(textureId, this.#line.component);
    this.#textures.set(textureId, texture);
    void texture.draw(this.#find(source), source.targetWidth);
    return { textureId };
  }

  #find({ uri, asset, package: packageName }: Source) {
    return uri ?? this.findAsset(asset ?? '', packageName);
  }

  #repaint({ textureId, dataSource }: { textureId: number; dataSource: Source }) {
    void this.#textures.get(textureId)?.draw(this.#find(dataSource), dataSource.targetWidth);
  }

  #dispose({ textureId }: { textureId: number }) {
    this.#textures.get(textureId)?.dispose();
    this.#textures.delete(textureId);
  }
}

class Texture {
  /** What the page shows. */
  #shown: Drawing | undefined;
  /** What is on its way to take its place. */
  #next: Drawing | undefined;
  readonly #events: MethodChannel;
  readonly #isHeard: Promise<void>;
  #stopHearing = () => {};

  constructor(id: number, messenger: Messenger) {
    this.#events = new MethodChannel(`flarn.jux/texture_image/imageEvents${id}`, messenger);
    this.#isHeard = new Promise((resolve) => {
      this.#stopHearing = this.#events.setMethodCallHandler((method) => {
        if (method === 'listen') resolve();
      });
    });
  }

  get address() {
    return this.#shown?.image?.src;
  }

  /** The picture before stays until the new one is there. */
  async draw(uri: string, targetWidth?: number | null) {
    if (uri === this.#next?.uri) return;
    this.#next?.use.abort();
    const next: Drawing = { uri, use: new AbortController() };
    this.#next = next;
    try {
      const file = await openFileUrl(uri);
      next.writtenAt = file?.lastModified;
      const isShown = uri === this.#shown?.uri && next.writtenAt === this.#shown.writtenAt;
      if (!isShown) {
        next.image = await loadImage(file ?? uri, next.use.signal, targetWidth ?? 0);
      }
      if (next !== this.#next) return;
      this.#next = undefined;
      if (!next.image) return;
      const event = this.#shown ? 'repainted' : 'initialized';
      this.#shown?.use.abort();
      this.#shown = next;
      const { naturalWidth: width, naturalHeight: height } = next.image;
      this.#tell({ event, width, height });
    } catch (error) {
      if (next !== this.#next) return;
      this.#next = undefined;
      this.#tell({ event: 'imageError', errorDescription: String(error) });
    }
  }

  dispose() {
    this.#stopHearing();
    this.#next?.use.abort();
    this.#shown?.use.abort();
    this.#next = undefined;
    this.#shown = undefined;
  }

  /** Who has made the texture learns its id first, and can only then listen. */
  async #tell(event: Record<string, unknown>) {
    await this.#isHeard;
    // It fails once nobody listens any more.
    this.#events.invokeMethod('event', event).catch(() => {});
  }
}

/** A picture that a texture shows, or is about to. */
interface Drawing {
  uri: string;
  /** When the file was written, if it is one. */
  writtenAt?: number;
  image?: HTMLImageElement;
  /** Ends once the texture needs the picture no longer. */
  use: AbortController;
}
