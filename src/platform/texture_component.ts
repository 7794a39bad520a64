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
  /** As long as this is there, the browser keeps the picture. */
  #image: HTMLImageElement | undefined;
  /** What the picture is of: its address, and for a file also when that was written. */
  #version: string | undefined;
  /** What is on its way to take the picture's place. */
  #next: { uri: string; image: HTMLImageElement } | undefined;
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
    if (uri === this.#next?.uri) return;
    release(this.#next?.image);
    const image = new Image();
    const next = { uri, image };
    this.#next = next;
    try {
      const file = await openFile(uri);
      const version = `${uri} ${file?.lastModified}`;
      const isShown = version === this.#version;
      if (!isShown) await load(image, file ?? uri, targetWidth ?? 0);
      if (next !== this.#next) return release(image);
      this.#next = undefined;
      if (isShown) return;
      const event = this.#image ? 'repainted' : 'initialized';
      release(this.#image);
      this.#image = image;
      this.#version = version;
      this.#tell({ event, width: image.naturalWidth, height: image.naturalHeight });
    } catch (error) {
      release(image);
      if (next !== this.#next) return;
      this.#next = undefined;
      this.#tell({ event: 'imageError', errorDescription: String(error) });
    }
  }

  dispose() {
    this.#stopHearing();
    release(this.#next?.image);
    release(this.#image);
    this.#next = undefined;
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

/** Gives nothing for what isn't a file of the phone. */
async function openFile(uri: string) {
  if (uri.startsWith(filePrefix)) return files.open(uri.slice(filePrefix.length));
}

async function load(image: HTMLImageElement, source: File | string, targetWidth: number) {
  if (typeof source === 'string') return loadFrom(image, source);
  await loadFrom(image, URL.createObjectURL(source));
  if (targetWidth <= 0 || image.naturalWidth <= targetWidth) return;
  const small = await shrink(source, targetWidth);
  release(image);
  await loadFrom(image, URL.createObjectURL(small));
}

/**
 * The picture in that width, and the height that belongs to it. The browser would decode a photo of
 * the camera as a whole, some 50 megabytes, for the smallest box.
 */
async function shrink(file: File, resizeWidth: number) {
  const bitmap = await createImageBitmap(file, { resizeWidth, resizeQuality: 'medium' });
  const canvas = new OffscreenCanvas(bitmap.width, bitmap.height);
  // Handing over the bitmap itself would lose the orientation of a photo.
  canvas.getContext('2d')?.drawImage(bitmap, 0, 0);
  bitmap.close();
  // For the other formats Chromium waits until the page is idle.
  return canvas.convertToBlob({ type: 'image/webp', quality: 0.85 });
}

function loadFrom(image: HTMLImageElement, address: string) {
  return new Promise((resolve, reject) => {
    image.onload = resolve;
    image.onerror = () => reject(new Error('The picture can not be loaded'));
    image.src = address;
  });
}

/** Stops what is still loading: the browser loads only a few at a time. */
function release(image: HTMLImageElement | undefined) {
  if (!image) return;
  // Only files have got an address of that kind, which keeps them open.
  if (image.src.startsWith('blob:')) URL.revokeObjectURL(image.src);
  image.src = '';
}
