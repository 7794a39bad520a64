import { device } from '../../platform/device';
import type { GalleryMedias } from '../media_loading/gallery_medias';

/** On both sides of the page in sight. */
const neighbours = 5;

/** Has an iPhone fetch the whole files around a page of the viewer before it comes in sight. */
export class OriginalFiles {
  #isLoading = false;

  constructor(private readonly gallery: GalleryMedias) {}

  async load(index: number) {
    if (!device.isIos || this.#isLoading) return;
    this.#isLoading = true;
    const { medias } = this.gallery.state;
    const around = medias
      .slice(Math.max(0, index - neighbours), index + neighbours + 1)
      .filter(
        (media) => media !== medias[index] && media.localIdentifier && !media.originalMediaPath,
      );
    await Promise.allSettled(around.map((media) => media.getVideoMediaInICloud()));
    this.#isLoading = false;
  }
}
