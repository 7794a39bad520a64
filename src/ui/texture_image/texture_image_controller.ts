import { ChangeNotifier } from '../../platform/change_notifier';
import type { ImageChunkEvent, ImageEvent, ImageSize } from './image_event';
import { methodChannelTextureImage } from './method_channel_texture_image';
import type { TextureImageProvider } from './texture_image_provider';

/** What is known of a texture. */
export interface TextureImageValue {
  /** The picture's own size. There is none until it is loaded. */
  readonly size?: ImageSize;
  readonly isPlaying: boolean;
  readonly isPlayed: boolean;
  readonly isLooping: boolean;
  readonly errorDescription?: string;
  readonly imageChunkEvent?: ImageChunkEvent;
  readonly frameNumber?: number;
  readonly synchronouslyLoaded?: boolean;
}

const initialValue: TextureImageValue = {
  isPlaying: false,
  isPlayed: false,
  isLooping: false,
  synchronouslyLoaded: false,
};

/**
 * Owns one texture, from its creation until the last of those who hold it lets go: each attaches
 * once and disposes once.
 */
export class TextureImageController extends ChangeNotifier<void> {
  textureId: number | undefined;
  isDisposed = false;
  #value = initialValue;
  #attachCount = 0;
  #creation: Promise<void> | undefined;
  #stopListening = () => {};

  constructor(private readonly provider: TextureImageProvider) {
    super();
  }

  get value() {
    return this.#value;
  }

  /** What an `img` shows the texture from. There is none until its picture is loaded. */
  get address() {
    if (this.textureId === undefined || !this.#value.size) return undefined;
    return methodChannelTextureImage.getAddress(this.textureId);
  }

  /** Creates the texture. Completes when its picture is there, and fails when it gets no texture. */
  initialize() {
    return new Promise<void>((resolve, reject) => {
      this.#creation = this.#create(resolve);
      this.#creation.catch(reject);
    });
  }

  attach() {
    this.#attachCount++;
  }

  /** Shows what the provider gives now. */
  async repaint(provider: TextureImageProvider) {
    if (this.textureId === undefined) return;
    const dataSource = await provider.dataSourceFromProvider();
    if (dataSource) await methodChannelTextureImage.repaint(this.textureId, dataSource);
  }

  async dispose() {
    this.#attachCount--;
    if (this.#attachCount > 0) return;
    // What is being created is released once its id is known. Who creates it hears of a failure.
    await this.#creation?.catch(() => {});
    if (this.isDisposed) return;
    this.isDisposed = true;
    this.#stopListening();
    if (this.textureId !== undefined) await methodChannelTextureImage.dispose(this.textureId);
  }

  async #create(onInitialized: () => void) {
    const dataSource = await this.provider.dataSourceFromProvider();
    if (!dataSource) throw new Error('There is no picture to show');
    this.textureId = await methodChannelTextureImage.create(dataSource);
    this.notify();
    this.#stopListening = methodChannelTextureImage.imageEventsFor(
      this.textureId,
      (event) => {
        this.#follow(event);
        if (event.type === 'initialized') onInitialized();
      },
      (error) => this.#setValue({ ...initialValue, errorDescription: getMessage(error) }),
    );
  }

  #follow(event: ImageEvent) {
    if (event.type === 'unknown') return;
    const { type, ...news } = event;
    // These belong to the event that told of them.
    const old = {
      imageChunkEvent: undefined,
      frameNumber: undefined,
      synchronouslyLoaded: undefined,
    };
    const frame = type === 'initialized' && { frameNumber: 1 };
    this.#setValue({ ...this.#value, ...old, ...news, ...frame });
  }

  #setValue(value: TextureImageValue) {
    this.#value = value;
    this.notify();
  }
}

function getMessage(error: unknown) {
  return error instanceof Error ? error.message : String(error);
}
