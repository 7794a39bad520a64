import { fitInto, type GalleryMedia, type Motif } from '../gallery_media';
import { Random } from '../random';
import { getSeason } from '../season';
import { indoors } from './indoors';
import { outdoors } from './outdoors';
import { Pen } from './pen';
import { createDay } from './scene';
import { sights } from './sights';

const places = { ...outdoors, ...indoors, ...sights };

/** The photo, or the cover of the video, as JPEG. No side is longer than that. */
export function drawPicture(media: GalleryMedia, longestSide: number): Promise<Blob> {
  const { width, height } = fitInto(media, longestSide);
  const canvas = new OffscreenCanvas(width, height);
  if (media.motif) drawScene(canvas, media.motif, media.dateTaken);
  return canvas.convertToBlob({ type: 'image/jpeg', quality: 0.85 });
}

export function drawScene(canvas: OffscreenCanvas, motif: Motif, date: number) {
  // Drawn by the processor, the same picture always gets the same bytes.
  const context = canvas.getContext('2d', { willReadFrequently: true });
  if (!context) throw new Error('The browser gives no canvas to draw on');
  const scale = Math.min(canvas.width, canvas.height) / 400;
  const [width, height] = [canvas.width / scale, canvas.height / scale];
  const { place, outing, scene, moment } = motif;
  const pen = new Pen(context, 3.2 * scale);
  const random = new Random(scene);
  const day = createDay(outing, getSeason(date));
  // Nobody holds a camera quite straight, and everybody another way. A screen has no camera.
  const isScreen = place === 'screenshot';
  const mirror = isScreen ? 1 : random.pick([-1, 1]);
  const zoom = isScreen ? 1 : random.between(1.08, 1.18);
  const turn = isScreen ? 0 : random.between(-2, 2);
  const draw = () => {
    context.scale(mirror, 1);
    context.translate(-width / 2, -height * 0.7);
    places[place]({ pen, width, height, day, random, moment });
  };
  pen.at([canvas.width / 2, canvas.height * 0.7, scale * zoom, turn], draw);
}
