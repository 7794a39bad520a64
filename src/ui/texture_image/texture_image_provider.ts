import { PictureProvider } from '../images/picture_provider';
import type { DataSource, DataSourceType } from './data_source';
import { textureImageCache } from './texture_image_cache';
import { TextureImageController } from './texture_image_controller';

/** Finds a picture that the texture component draws. */
export abstract class TextureImageProvider extends PictureProvider<TextureImageController> {
  abstract readonly type: DataSourceType;
  /** Which picture it is, in whatever size. */
  abstract readonly uri: string;
  readonly headers?: Record<string, string>;
  readonly color?: string;
  readonly colorBlendMode?: number;
  protected readonly cache = textureImageCache;

  /** Gives nothing when the picture can't be found. Nobody waits for it once the signal aborts. */
  abstract dataSourceFromProvider(signal?: AbortSignal): Promise<DataSource | undefined>;

  protected createPicture() {
    return new TextureImageController(this);
  }

  /** What the cache has kept may have changed since. */
  protected override resolveImage() {
    void this.cache.get(this.key)?.repaint(this);
    return super.resolveImage();
  }
}
