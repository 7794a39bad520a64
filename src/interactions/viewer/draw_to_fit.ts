import type { Size } from '../../toolkit/pan_zoom/pan_zoom';

/** Draws a whole photo as large as so many pixels let it be, but no larger than it is. */
export function drawToFit(photo: ImageBitmap | HTMLImageElement, { width, height }: Size) {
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
  return canvas.transferToImageBitmap();
}
