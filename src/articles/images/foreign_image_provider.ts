import type { PhotoProvider } from '../../interactions/viewer/gallery_config';
import { ImagePicture } from '../../ui/images/image_picture';
import { PictureCache } from '../../ui/images/picture_cache';
import { PictureProvider } from '../../ui/images/picture_provider';

/** They are as large as their writers want them. */
const cache = new PictureCache(20);

/** Whether an address can be that of a picture somewhere in the web. */
export function isWebAddress(url: string | null | undefined): url is string {
  return /^https?:\/\//i.test(url ?? '');
}

/**
 * Finds a picture whose address anybody may have written, in an article or a comment. It is loaded
 * from that very address, and learns nothing of the phone or the account.
 */
export class ForeignImageProvider extends PictureProvider implements PhotoProvider {
  protected readonly cache = cache;

  constructor(private readonly url: string) {
    super();
  }

  get key() {
    return this.url;
  }

  async open(): Promise<never> {
    throw new Error('A page can show a picture of another host, but not read it');
  }

  protected createPicture() {
    return new ImagePicture(async () => this.url);
  }
}
