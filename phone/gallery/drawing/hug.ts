/*
 * Draws a randomly picked grown-up and then, in front and further right, one child of the day's
 * family, both moved by one sine of the moment, the child leaning by twice as much.
 */
import { drawAdult } from './adults';
import { drawChild, poses } from './child';
import type { Scene } from './scene';

/** A grown-up with a child before them, close to the camera. */
export function drawHug(scene: Scene) {
  const { pen, width, height, day, random, moment } = scene;
  const who = random.pick(['mother', 'father', 'grandmother', 'grandfather'] as const);
  const scale = Math.min(width / 105, height / 105);
  const sway = Math.sin(moment) * 2;
  pen.at([width * 0.5 - 56 * scale, height - 92 * scale, scale, -3 + sway], () =>
    drawAdult(pen, who),
  );
  // The slice starts at a random place in the family and only its first entry is kept; were there
  // none, `leaves` is taken.
  const [child = 'leaves'] = day.family.slice(random.count(0, day.family.length - 1));
  pen.at([width * 0.5 + 18 * scale, height - 40 * scale, scale * 0.92], () =>
    drawChild(pen, {
      who: child,
      clothes: day.clothes[child],
      pose: random.pick([poses.cheer, poses.wave, poses.clap]),
      face: random.pick(['laugh', 'smile']),
      look: -0.5,
      lean: -8 + sway * 2,
    }),
  );
}
