import { drawPicture } from './drawing/draw_picture';
import { drawVideo } from './drawing/draw_video';
import { readFile } from './read_file';
import { shrinkFile } from './shrink_file';

const works = { drawPicture, drawVideo, readFile, shrinkFile };

export type PainterWorks = typeof works;

addEventListener('message', async ({ data: { name, args }, ports: [port] }) => {
  try {
    const work = works[name as keyof PainterWorks] as (...args: unknown[]) => unknown;
    port?.postMessage({ result: await work(...args) });
  } catch (error) {
    port?.postMessage({ failure: String(error) });
  }
});
