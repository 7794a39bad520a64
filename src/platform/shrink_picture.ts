import { answerCalls } from './worker_calls';

export interface PictureToShrink {
  readonly file: Blob;
  readonly width: number;
}

/** Gives the picture in that width, and the height that belongs to it. */
answerCalls(async ({ file, width }: PictureToShrink) => {
  const bitmap = await createImageBitmap(file, { resizeWidth: width, resizeQuality: 'medium' });
  const canvas = new OffscreenCanvas(bitmap.width, bitmap.height);
  // Handing over the bitmap itself would lose the orientation of a photo.
  canvas.getContext('2d')?.drawImage(bitmap, 0, 0);
  bitmap.close();
  // A photo stays a JPEG: as WebP it would take seven times as long to encode.
  return canvas.convertToBlob({ type: file.type, quality: 0.85 });
});
