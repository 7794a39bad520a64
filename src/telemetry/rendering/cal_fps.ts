/** The time of one frame at 60 Hz, in microseconds. */
export const frameTime = 16_666;

/**
 * How smooth frames were that took so many microseconds: 60 times their share of all frames, with
 * those that the slow ones made the screen skip.
 */
export function calFps(durations: readonly number[]) {
  let skipped = 0;
  for (const duration of durations) {
    if (duration > frameTime) skipped += Math.floor(duration / frameTime);
  }
  return (60 * durations.length) / (durations.length + skipped);
}
