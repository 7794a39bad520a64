import type { Messenger } from './channels/messenger';
import { MethodChannel } from './channels/method_channel';
import { createPageLine } from './channels/page_line';
import { files } from './files';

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
  /** What it shows or is about to. */
  #uri: string | undefined;
  /** As long as this is there, the browser keeps the picture. */
  #image: HTMLImageElement | undefined;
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
    return this.#image?.src;
  }

  /** The picture before stays until the new one is there. One that has failed is tried again. */
  async draw(uri: string, targetWidth?: number | null) {
    if (uri === this.#uri) return;
    this.#uri = uri;
    try {
      const image = await load(uri, targetWidth ?? 0);
      if (uri !== this.#uri) return release(image);
      const event = this.#image ? 'repainted' : 'initialized';
      release(this.#image);
      this.#image = image;
      this.#tell({ event, width: image.naturalWidth, height: image.naturalHeight });
    } catch (error) {
      if (uri !== this.#uri) return;
      this.#uri = undefined;
      this.#tell({ event: 'imageError', errorDescription: String(error) });
    }
  }

  dispose() {
    this.#stopHearing();
    this.#uri = undefined;
    release(this.#image);
    this.#image = undefined;
  }

  /** Who has made the texture learns its id first, and can only then listen. */
  async #tell(event: Record<string, unknown>) {
    await this.#isHeard;
    // It fails once nobody listens any more.
    this.#events.invokeMethod('event', event).catch(() => {});
  }
}

const filePrefix = 'file://';

async function load(uri: string, targetWidth: number) {
  if (!uri.startsWith(filePrefix)) return loadImage(uri);
  const file = await files.open(uri.slice(filePrefix.length));
  const image = await loadImage(URL.createObjectURL(file));
  if (targetWidth <= 0 || image.naturalWidth <= targetWidth) return image;
  release(image);
  return loadImage(URL.createObjectURL(await shrink(file, targetWidth)));
}

/**
 * The picture in that width, and the height that belongs to it. The browser would decode a photo of
 * the camera as a whole, some 50 megabytes, for the smallest box.
 */
async function shrink(file: File, resizeWidth: number) {
  const bitmap = await createImageBitmap(file, { resizeWidth, resizeQuality: 'medium' });
  const canvas = new OffscreenCanvas(bitmap.width, bitmap.height);
  canvas.getContext('bitmaprenderer')?.transferFromImageBitmap(bitmap);
  return canvas.convertToBlob({ type: file.type, quality: 0.85 });
}

async function loadImage(src: string) {
  const image = new Image();
  const isLoaded = new Promise((resolve, reject) => {
    image.onload = resolve;
    image.onerror = () => reject(new Error('The picture can not be loaded'));
  });
  image.src = src;
  await isLoaded.catch((error) => {
    release(image);
    throw error;
  });
  return image;
}

/** Only files have got an address of that kind, which keeps them open. */
function release(image: HTMLImageElement | undefined) {
  if (image?.src.startsWith('blob:')) URL.revokeObjectURL(image.src);
}
