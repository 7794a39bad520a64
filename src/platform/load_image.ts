import type { PictureToShrink } from './shrink_picture';
import { connectWorker } from './worker_calls';

/**
 * Loads a picture from a file or an address, a file's about as wide as asked for. The image keeps it
 * ready for other images of the same address, until the signal aborts. That also stops the loading:
 * the browser loads only a few at a time.
 */
export async function loadImage(source: Blob | string, signal: AbortSignal, targetWidth = 0) {
  signal.throwIfAborted();
  const image = new Image();
  signal.addEventListener('abort', () => release(image));
  if (typeof source === 'string') {
    await loadFrom(image, source);
  } else {
    await loadFrom(image, URL.createObjectURL(source));
    // Of a panorama, a tile would else fill itself with a few rows of pixels.
    const width = targetWidth * Math.max(1, image.naturalWidth / image.naturalHeight / 2);
    if (width > 0 && image.naturalWidth > width) {
      // The browser shows a photo that has been cut off, but only as it is.
      const small = await shrink({ file: source, width: Math.round(width) }).catch(() => source);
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

/**
 * The browser would decode a photo of the camera as a whole, some 50 megabytes, for the smallest box.
 * Making it smaller takes milliseconds that the page needs for itself, so another thread does it.
 */
const shrink = connectWorker<PictureToShrink, Blob>(
  () => new Worker(new URL('./shrink_picture.ts', import.meta.url), { type: 'module' }),
);
