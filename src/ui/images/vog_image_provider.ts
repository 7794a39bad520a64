import { getStoredFileUrl } from '../../shell/network/stored_file';
import { JuxBaseframeworkPlugin } from '../../shell/plugins/jux_baseframework_plugin';
import { ImagePicture } from './image_picture';
import { PictureCache } from './picture_cache';
import { PictureProvider } from './picture_provider';
import { VogAvatarUrlHelper } from './vog_avatar_url_helper';

/** They are small ones, of some ten kilobytes each. */
const cache = new PictureCache(200);

/** Finds a picture of the app's storage, as large as it is there or as an avatar of that many pixels. */
export class VogImageProvider extends PictureProvider {
  protected readonly cache = cache;

  constructor(
    private readonly url: string,
    private readonly avatarSize?: number,
  ) {
    super();
  }

  get key() {
    return `${this.avatarSize} ${this.url}`;
  }

  protected createPicture() {
    return new ImagePicture(() => this.#findAddress());
  }

  async #findAddress() {
    const expanded = (await JuxBaseframeworkPlugin.expandZQParam(this.url)) ?? '';
    return getStoredFileUrl(
      this.avatarSize === undefined
        ? expanded
        : VogAvatarUrlHelper.resizeAvatarUrl(expanded, this.avatarSize),
    );
  }
}
