import { answerCalls } from '../../platform/worker_calls';
import type { Size } from '../../toolkit/pan_zoom/pan_zoom';
import { drawToFit } from './draw_to_fit';

export interface PhotoToDraw {
  readonly file: Blob;
  /** In pixels. */
  readonly screen: Size;
}

/** Draws photos in the pixels of the screen. On the page's own thread that takes several frames. */
answerCalls(async ({ file, screen }: PhotoToDraw) => {
  const photo = await createImageBitmap(file);
  const drawn = drawToFit(photo, screen);
  photo.close();
  return drawn;
});
