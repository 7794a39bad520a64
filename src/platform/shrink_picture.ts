import { answerCalls } from './worker_calls';

export interface PictureToShrink {
  readonly file: Blob;
  readonly width: number;
}

/** The picture in that width, and the height that belongs to it. */
answerCalls(async ({ file, width }: PictureToShrink) => {
  const bitmap = await createImageBitmap(file, { resizeWidth: width, resizeQuality: 'medium' });
  const canvas = new OffscreenCanvas(bitmap.width, bitmap.height);
  // Handing over the bitmap itself would lose the orientation of a photo.
  canvas.getContext('2d')?.drawImage(bitmap, 0, 0);
  bitmap.close();
  const picture = await canvas.convertToBlob({ type: 'image/webp', quality: 0.85 });
  // Gives its memory back at once, and not when the browser comes to it.
  canvas.width = 0;
  return picture;
});
