import { Program } from './program';
import { Turns } from './turns';

/** As one sees it, upright. The duration is in milliseconds. */
interface VideoMeasures {
  readonly width?: number;
  readonly height?: number;
  readonly duration: number;
}

/** In milliseconds. */
const measuringTime = 2000;
const copyingTime = 60_000;

const program = new Program('video_program.js');
const turns = new Turns(3);
/** For strangers: nobody who uses the album waits for them. */
const publicTurns = new Turns(3);

export function measureVideo(path: string, uid: string) {
  return turns.take(uid, () => program.ask<VideoMeasures>({ path }, measuringTime));
}

/** Copies picture and sound as they are, for strangers, and not where and when they were taken. */
export async function copyVideo(path: string, copyPath: string, uid: string) {
  await publicTurns.take(uid, () => program.ask({ path, copyPath }, copyingTime));
}
