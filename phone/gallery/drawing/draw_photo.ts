import type { GalleryMedia } from '../gallery_media';
import { drawPicture } from './draw_picture';

/** The file of a photo as a camera writes it. */
export async function drawPhoto(media: GalleryMedia): Promise<Blob> {
  const upright = await drawPicture(media, Math.max(media.width, media.height));
  return media.orientation === 90 ? layOnSide(upright) : upright;
}

/** "Turn it to the right by 90 degrees", in the EXIF data of a JPEG. */
const turnNote = new Uint8Array([
  ...[0xff, 0xe1, 0, 34],
  ...new TextEncoder().encode('Exif\0\0MM\0*'),
  ...[0, 0, 0, 8, 0, 1],
  ...[0x01, 0x12, 0, 3, 0, 0, 0, 1, 0, 6, 0, 0],
  ...[0, 0, 0, 0],
]);

async function layOnSide(upright: Blob) {
  const picture = await createImageBitmap(upright);
  const canvas = new OffscreenCanvas(picture.height, picture.width);
  const context = canvas.getContext('2d', { willReadFrequently: true });
  context?.translate(0, picture.width);
  context?.rotate(-Math.PI / 2);
  context?.drawImage(picture, 0, 0);
  const jpeg = await canvas.convertToBlob({ type: 'image/jpeg', quality: 0.85 });
  // The note stands behind the two bytes that every JPEG begins with.
  return new Blob([jpeg.slice(0, 2), turnNote, jpeg.slice(2)], { type: jpeg.type });
}
