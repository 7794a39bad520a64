import { HostFile } from './host_file';
import type { PictureToShrink } from './shrink_picture';
import { connectWorker } from './worker_calls';

/** A file of the phone, or an address that a page can load. */
export type ImageSource = Blob | HostFile | string;

/**
 * Loads a picture from a file or an address, a file's about as wide as asked for. The image keeps it
 * ready for other images of the same address, until the signal aborts. That also stops the loading:
 * the browser loads only a few at a time.
 */
export async function loadImage(source: ImageSource, signal: AbortSignal, targetWidth = 0) {
  signal.throwIfAborted();
  let image = await load(getAddress(source), signal);
  // Of a panorama, a tile would else fill itself with a few rows of pixels.
  const width = Math.round(targetWidth * Math.max(1, image.naturalWidth / image.naturalHeight / 2));
  // What the host has made smaller may still be somewhat larger.
  const limit = source instanceof HostFile ? 4 * width : width;
  if (typeof source !== 'string' && width > 0 && image.naturalWidth > limit) {
    const small = await (source instanceof HostFile
      ? drawSmaller(source, width, signal)
      : // The browser shows a photo that has been cut off, but only as it is.
        shrink({ file: source, width }).catch(() => source));
    signal.throwIfAborted();
    release(image);
    image = await load(getAddress(small), signal);
  }
  await image.decode();
  return image;
}

function getAddress(source: ImageSource) {
  if (source instanceof HostFile) return source.address;
  return typeof source === 'string' ? source : URL.createObjectURL(source);
}

async function load(address: string, signal: AbortSignal, isToDraw = false) {
  const image = new Image();
  signal.addEventListener('abort', () => release(image));
  await new Promise((resolve, reject) => {
    image.onload = resolve;
    image.onerror = () => reject(new Error('The picture can not be loaded'));
    // Or the page could not draw what the host serves.
    if (isToDraw) image.crossOrigin = 'anonymous';
    image.src = address;
  });
  return image;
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

/**
 * The same for what a host serves as it is: no other thread can read that. It stops the page for a
 * moment, but hundreds of whole photos would take all memory.
 */
async function drawSmaller({ address }: HostFile, width: number, signal: AbortSignal) {
  const image = await load(address, signal, true);
  const canvas = document.createElement('canvas');
  canvas.width = width;
  canvas.height = Math.round((width / image.naturalWidth) * image.naturalHeight);
  const context = canvas.getContext('2d');
  if (!context) throw new Error('The browser can not draw');
  context.imageSmoothingQuality = 'medium';
  // Nothing in a JPEG is see-through.
  context.fillStyle = 'white';
  context.fillRect(0, 0, canvas.width, canvas.height);
  context.drawImage(image, 0, 0, canvas.width, canvas.height);
  release(image);
  const small = await new Promise<Blob | null>((resolve) => {
    canvas.toBlob(resolve, 'image/jpeg', 0.85);
  });
  if (!small) throw new Error('The picture can not be made smaller');
  return small;
}
