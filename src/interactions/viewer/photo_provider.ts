import { files } from '../../platform/files';
import type { PictureBox } from '../../platform/load_image';
import { getStoredFileUrl } from '../../shell/network/stored_file';
import { assetUrl } from '../../ui/asset_url';
import { ImagePicture } from '../../ui/images/image_picture';
import { PictureCache } from '../../ui/images/picture_cache';
import { PictureProvider } from '../../ui/images/picture_provider';
import type { GalleryViewItem } from './gallery_config';

const cache = new PictureCache(8);

/** The picture of a page: as large as it is, or a file of the phone no larger than a box. */
export function findPicture(item: GalleryViewItem, box?: PictureBox): PictureProvider {
  return item.imageProvider?.(box) ?? new PhotoProvider(item, box);
}

class PhotoProvider extends PictureProvider {
  protected readonly cache = cache;

  constructor(
    private readonly item: GalleryViewItem,
    private readonly box: PictureBox = {},
  ) {
    super();
  }

  get key() {
    return [this.item.url, this.box.width, this.box.height].join(' ');
  }

  protected createPicture() {
    return new ImagePicture(() => this.#find(), this.box);
  }

  async #find() {
    const { url = '', isLocal } = this.item;
    if (isLocal) return files.open(url);
    return /^http/i.test(url) ? getStoredFileUrl(url) : assetUrl(url);
  }
}
