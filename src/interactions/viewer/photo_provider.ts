/*
 * Gives a page the source of its full-size photo. An item's own provider goes first; otherwise the
 * address becomes one, which opens a local file, a stored network file or an asset when its
 * picture is wanted. All providers made from addresses share one cache, keyed by the bare address.
 */
import { openFile } from '../../platform/files';
import { getStoredFileUrl } from '../../shell/network/stored_file';
import { assetUrl } from '../../ui/asset_url';
import { ImagePicture } from '../../ui/images/image_picture';
import { PictureCache } from '../../ui/images/picture_cache';
import { PictureProvider } from '../../ui/images/picture_provider';
import type { GalleryViewItem, PhotoProvider } from './gallery_config';

/** Photos in full size take much memory. */
const cache = new PictureCache(2);

/** The photo of a page, as large as it is. */
export function findPhoto(item: GalleryViewItem): PhotoProvider {
  return item.imageProvider ?? new AddressProvider(item.url, item.isLocal);
}

class AddressProvider extends PictureProvider {
  protected readonly cache = cache;

  constructor(
    private readonly url = '',
    private readonly isLocal = false,
  ) {
    super();
  }

  get key() {
    return this.url;
  }

  async open() {
    // Asked first, so a local address is opened as a file even if it begins with http.
    if (this.isLocal) return openFile(this.url);
    return /^http/i.test(this.url) ? getStoredFileUrl(this.url) : assetUrl(this.url);
  }

  protected createPicture() {
    return new ImagePicture(() => this.open());
  }
}
