import { type ImageSource, loadImage } from '../../platform/load_image';
import { Picture } from './picture';

/** A picture from wherever it is found. */
export class ImagePicture extends Picture {
  constructor(
    private readonly find: () => Promise<ImageSource>,
    /** A file is drawn no wider than this. */
    private readonly targetWidth?: number,
  ) {
    super();
  }

  protected async draw(signal: AbortSignal) {
    const image = await loadImage(await this.find(), signal, this.targetWidth);
    return image.src;
  }
}
