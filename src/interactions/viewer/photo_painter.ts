import { answerCalls } from '../../platform/worker_calls';

export interface PhotoToDraw {
  readonly file: Blob;
  /** The most that it may measure, in pixels. */
  readonly width: number;
  readonly height: number;
}

/** Draws photos in the pixels of the screen. On the page's own thread that takes several frames. */
answerCalls(async ({ file, width, height }: PhotoToDraw) => {
  const photo = await createImageBitmap(file);
  const scale = Math.min(1, width / photo.width, height / photo.height);
  const canvas = new OffscreenCanvas(
    Math.max(1, Math.round(photo.width * scale)),
    Math.max(1, Math.round(photo.height * scale)),
  );
  const context = canvas.getContext('2d');
  if (!context) throw new Error('Nothing can be drawn');
  context.imageSmoothingQuality = 'medium';
  // The photo itself may lie on its side, and only drawing it turns it.
  context.drawImage(photo, 0, 0, canvas.width, canvas.height);
  photo.close();
  return canvas.transferToImageBitmap();
});
