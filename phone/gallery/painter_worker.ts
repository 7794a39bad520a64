import { answerCalls } from '../../src/platform/worker_calls';
import { drawPhoto } from './drawing/draw_photo';
import { drawPicture } from './drawing/draw_picture';
import { drawVideo } from './drawing/draw_video';
import { readFile } from './read_file';
import { shrinkFile } from './shrink_file';

const works = { drawPhoto, drawPicture, drawVideo, readFile, shrinkFile };

export type PainterWorks = typeof works;

answerCalls(({ name, args }: { name: keyof PainterWorks; args: unknown[] }) =>
  (works[name] as (...args: unknown[]) => unknown)(...args),
);
