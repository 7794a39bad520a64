import { RecentMap } from '../images/recent_map';
import { methodChannelTextureImage } from './method_channel_texture_image';
import type { TextureImageController } from './texture_image_controller';
import type { TextureImageProvider } from './texture_image_provider';

const limit = 32;

/**
 * Keeps the textures that were shown last. Those that a view still shows stay alive without it.
 * A web view doesn't tell when memory runs low: the pages with the most pictures clear it as they go.
 */
class TextureImageCache {
  readonly #controllers = new RecentMap<string, TextureImageController>(limit, release);

  getCacheImage({ key }: TextureImageProvider) {
    return this.#controllers.get(key);
  }

  /** Keeps the controller, unless there is one for an equal provider. */
  putIfAbsent({ key }: TextureImageProvider, controller: TextureImageController) {
    if (this.#controllers.get(key)) return;
    controller.attach();
    this.#controllers.set(key, controller);
  }

  /** Lets go of a controller that has come to nothing. */
  remove({ key }: TextureImageProvider, controller: TextureImageController) {
    if (this.#controllers.get(key) !== controller) return;
    this.#controllers.delete(key);
    release(controller);
  }

  clear() {
    const controllers = [...this.#controllers.values()];
    this.#controllers.clear();
    controllers.forEach(release);
    void methodChannelTextureImage.clearCache();
  }
}

function release(controller: TextureImageController) {
  void controller.dispose();
}

export const textureImageCache = new TextureImageCache();
