import { fork } from 'node:child_process';
import { fileURLToPath } from 'node:url';
import { Turns } from './turns';

/** As one sees it, upright. The duration is in milliseconds. */
interface VideoMeasures {
  readonly width?: number;
  readonly height?: number;
  readonly duration: number;
}

const program = fileURLToPath(new URL('./video_program.js', import.meta.url));

/** In megabytes. A film of some hours fits. */
const memory = 256;

/** In milliseconds. */
const measuringTime = 2000;
const copyingTime = 60_000;

const turns = new Turns(3);

export function measureVideo(path: string, uid: string) {
  return turns.take(uid, () => run<VideoMeasures>(measuringTime, path));
}

/** Copies picture and sound as they are, for strangers, and not where and when they were taken. */
export async function copyVideo(path: string, copyPath: string) {
  await turns.take('', () => run(copyingTime, path, copyPath));
}

/**
 * Whoever uploads may send anything, and two kilobytes are enough to describe millions of frames. A
 * process has its own memory: a thread that runs out of it can take the whole server along.
 */
function run<Result>(time: number, ...paths: string[]) {
  return new Promise<Result>((resolve, reject) => {
    const execArgv = [`--max-old-space-size=${memory}`];
    const child = fork(program, paths, { execArgv, stdio: ['ignore', 'ignore', 'ignore', 'ipc'] });
    // To start takes long where the computer is busy, and doesn't count.
    child.once('message', () => {
      const timer = setTimeout(() => child.kill('SIGKILL'), time);
      child.once('disconnect', () => clearTimeout(timer));
      child.once('message', (result) => resolve(result as Result));
    });
    child.once('error', reject);
    child.once('disconnect', () => reject(new Error(`${paths[0]} can't be read as a video`)));
  });
}
