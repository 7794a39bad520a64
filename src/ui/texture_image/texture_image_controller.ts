import { Picture } from '../images/picture';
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

/** A picture that the texture component draws. Each try to load it gets a texture of its own. */
export class TextureImageController extends Picture {
  textureId: number | undefined;
  #value = initialValue;

  constructor(private provider: TextureImageProvider) {
    super();
  }

  get value() {
    return this.#value;
  }

  /** Shows what the provider gives now. */
  async repaint(provider: TextureImageProvider) {
    this.provider = provider;
    if (this.textureId === undefined) return;
    const dataSource = await provider.dataSourceFromProvider();
    // Meanwhile the texture may have gone.
    if (!dataSource || this.textureId === undefined) return;
    await methodChannelTextureImage.repaint(this.textureId, dataSource);
  }

  protected async draw(signal: AbortSignal) {
    const dataSource = await this.provider.dataSourceFromProvider(signal);
    if (!dataSource) throw new Error('There is no picture to show');
    signal.throwIfAborted();
    const textureId = await methodChannelTextureImage.create(dataSource);
    this.textureId = textureId;
    this.#value = initialValue;
    return new Promise<string>((resolve, reject) => {
      const stopListening = methodChannelTextureImage.imageEventsFor(
        textureId,
        (event) => {
          this.#follow(event);
          const address = methodChannelTextureImage.getAddress(textureId) ?? '';
          if (event.type === 'initialized') resolve(address);
          if (event.type === 'imageRepaint') this.show(address);
          if (event.type === 'imageError') reject(new Error(event.errorDescription));
        },
        (error) => {
          this.#value = { ...initialValue, errorDescription: getMessage(error) };
          reject(error);
        },
      );
      const dispose = () => {
        stopListening();
        this.textureId = undefined;
        void methodChannelTextureImage.dispose(textureId);
      };
      // Nobody may have waited for the texture's id.
      if (signal.aborted) dispose();
      else signal.addEventListener('abort', dispose);
    });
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
    this.#value = { ...this.#value, ...old, ...news, ...frame };
  }
}

function getMessage(error: unknown) {
  return error instanceof Error ? error.message : String(error);
}
