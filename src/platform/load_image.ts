import type { PictureToShrink } from './shrink_picture';
import { connectWorker } from './worker_calls';

/** The most that a picture may measure, in pixels. */
export interface PictureBox {
  readonly width?: number;
  readonly height?: number;
}

/**
 * Loads a picture from a file or an address, a file's no larger than asked for. The image keeps it
 * ready for other images of the same address, until the signal aborts. That also stops the loading:
 * the browser loads only a few at a time.
 */
export async function loadImage(source: Blob | string, signal: AbortSignal, box: PictureBox = {}) {
  signal.throwIfAborted();
  const image = new Image();
  signal.addEventListener('abort', () => release(image));
  if (typeof source === 'string') {
    await loadFrom(image, source);
  } else {
    await loadFrom(image, URL.createObjectURL(source));
    const width = fitWidth(image, box);
    if (width < image.naturalWidth) {
      const small = await shrink({ file: source, width });
      signal.throwIfAborted();
      release(image);
      await loadFrom(image, URL.createObjectURL(small));
    }
  }
  await image.decode();
  return image;
}

function loadFrom(image: HTMLImageElement, address: string) {
  return new Promise((resolve, reject) => {
    image.onload = resolve;
    image.onerror = () => reject(new Error('The picture can not be loaded'));
    image.src = address;
  });
}

function release(image: HTMLImageElement) {
  // Only files have got an address of that kind, which keeps them open.
  if (image.src.startsWith('blob:')) URL.revokeObjectURL(image.src);
  image.src = '';
}

function fitWidth(
  { naturalWidth, naturalHeight }: HTMLImageElement,
  { width, height }: PictureBox,
) {
  const scale = Math.min(width ? width / naturalWidth : 1, height ? height / naturalHeight : 1);
  return Math.max(1, Math.round(naturalWidth * Math.min(scale, 1)));
}

/**
 * The browser would decode a photo of the camera as a whole, some 50 megabytes, for the smallest box.
 * Making it smaller takes several frames, so another thread does it.
 */
const shrink = connectWorker<PictureToShrink, Blob>(
  () => new Worker(new URL('./shrink_picture.ts', import.meta.url), { type: 'module' }),
);
