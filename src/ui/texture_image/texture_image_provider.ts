import type { DataSource, DataSourceType } from './data_source';
import { textureImageCache } from './texture_image_cache';
import { TextureImageController } from './texture_image_controller';

/** Says which picture a texture shows. */
export abstract class TextureImageProvider {
  /** Those with the same one share a texture. */
  abstract readonly key: string;
  abstract readonly type: DataSourceType;
  /** Which picture it is, in whatever size. */
  abstract readonly uri: string;
  readonly headers?: Record<string, string>;
  readonly color?: string;
  readonly colorBlendMode?: number;

  /** Gives nothing when the picture can't be found. */
  abstract dataSourceFromProvider(): Promise<DataSource | undefined>;

  /** The controller of the picture's texture. Whoever asks for it disposes it once. */
  resolveImage() {
    const cached = textureImageCache.getCacheImage(this);
    const controller = cached ?? new TextureImageController(this);
    if (cached) {
      void cached.repaint(this);
    } else {
      textureImageCache.putIfAbsent(this, controller);
      controller.initialize().catch((error) => {
        // The next view tries again.
        textureImageCache.remove(this, controller);
        reportError(error);
      });
    }
    controller.attach();
    return controller;
  }
}
