import { PictureCache } from '../images/picture_cache';
import { methodChannelTextureImage } from './method_channel_texture_image';
import type { TextureImageController } from './texture_image_controller';

/**
 * A web view doesn't tell when memory runs low: the pages with the most pictures clear the cache as
 * they go.
 */
class TextureImageCache extends PictureCache<TextureImageController> {
  override clear() {
    super.clear();
    void methodChannelTextureImage.clearCache();
  }
}

export const textureImageCache = new TextureImageCache(32);
