import { answerCalls } from '../../platform/worker_calls';
import { type Box, drawToFit } from './draw_to_fit';

export interface PhotoToDraw extends Box {
  readonly file: Blob;
}

/** Draws photos in the pixels of the screen. On the page's own thread that takes several frames. */
answerCalls(async ({ file, ...screen }: PhotoToDraw) => {
  const photo = await createImageBitmap(file);
  const drawn = drawToFit(photo, screen);
  photo.close();
  return drawn;
});
