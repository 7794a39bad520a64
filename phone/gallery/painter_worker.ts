import { answerCalls } from '../../src/platform/worker_calls';
import { drawPhoto } from './drawing/draw_photo';
import { drawPicture } from './drawing/draw_picture';
import { drawVideo } from './drawing/draw_video';
import { readFile } from './read_file';
import { shrinkFile } from './shrink_file';

const works = { drawPhoto, drawPicture, drawVideo, readFile, shrinkFile };

export type PainterWorks = typeof works;

let last: Promise<unknown> = Promise.resolve();

/** One after the other. Of many at once, the browser would have none ready before the last one. */
answerCalls(({ name, args }: { name: keyof PainterWorks; args: unknown[] }) => {
  const work = last.then(() => (works[name] as (...args: unknown[]) => unknown)(...args));
  last = work.catch(() => {});
  return work;
});
