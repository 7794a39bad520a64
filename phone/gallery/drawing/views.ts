/*
 * Paints the backdrop of a scene in the colours of its season. drawHills has drawSky fill the
 * picture, then lays three hills over it from far to near, with trees behind the middle one and
 * flowers at the end. They share the scene's random source, so the order of the calls to it is
 * part of the picture: one more in between would move what comes after.
 */
import { box, coral, lilac, oval, white, yellow } from './pen';
import type { Scene } from './scene';
import { drawBareTree, drawCloud, drawFlower, drawTree } from './things';

/** Of a meadow, from far to near. */
export const grounds = {
  winter: ['#eef3ee', '#dde8dc', '#cfdccb'],
  spring: ['#e3f2b8', '#cfe79a', '#bddb84'],
  summer: ['#d2eaa5', '#b9dc86', '#a5cf72'],
  autumn: ['#f7e3ac', '#eecf86', '#e3bd6e'],
} as const;

const crowns = {
  winter: white,
  spring: '#ffd3ca',
  summer: '#9ccf78',
  autumn: '#f5a95c',
} as const;

/** Sky, sun and clouds. */
export function drawSky({ pen, width, height, day, random, moment }: Scene, color = day.sky) {
  pen.fill(color, box(0, 0, width, height));
  // Taken from random even without a sun, but the sun's height only with one, so the clouds of a
  // sunny scene lie elsewhere than those of a dull one.
  const x = random.between(0.12, 0.88) * width;
  if (day.isSunny) pen.fill('#ffe45c', oval(x, random.between(0.1, 0.22) * height, 62));
  for (let index = random.count(1, 3); index > 0; index--) {
    const drift = random.next() * width + Math.sin(moment) * 5;
    const size = random.between(0.6, 1.1);
    pen.at([drift, random.between(0.1, 0.34) * height, size], () => drawCloud(pen));
  }
}

/** A hill from side to side, given by its height at both ends and between them. */
export function drawHill(
  { pen, width, height }: Scene,
  color: string,
  left: number,
  right: number,
  top: number,
) {
  // The hill doesn't reach top, which only pulls the curve: with ends at 0 and 24 and top at -50,
  // its middle is at (0 - 150 - 150 + 24) / 8 = -34.5.
  const curve = `C${width * 0.3} ${top} ${width * 0.6} ${top} ${width} ${right}`;
  pen.fill(color, `M0 ${left}${curve}V${height}H0Z`);
}

/** Hills with trees and flowers, as the season has them. */
export function drawHills(scene: Scene) {
  const { pen, width, height, day, random } = scene;
  const [far, middle, near] = grounds[day.season];
  drawSky(scene);
  const horizon = random.between(0.44, 0.58) * height;
  drawHill(scene, far, horizon, horizon + 24, horizon - 50);
  // Drawn before the middle hill, which hides the foot of a tree that stands lower than its edge.
  for (let index = random.count(1, 3); index > 0; index--) {
    const x = random.between(0.03, 0.97) * width;
    pen.at([x, horizon + random.between(12, 26), random.between(0.9, 1.6)], () => {
      if (day.season === 'winter') drawBareTree(pen);
      else drawTree(pen, crowns[day.season], day.season === 'spring' ? white : undefined);
    });
  }
  drawHill(scene, middle, horizon + 48, horizon + 16, horizon + 20);
  drawHill(scene, near, height * 0.86, height * 0.9, height * 0.8);
  if (day.season === 'winter') return;
  for (let index = random.count(3, 9); index > 0; index--) {
    const [x, y] = [random.next() * width, height * random.between(0.72, 0.98)];
    const color = random.pick([coral, lilac, yellow]);
    pen.at([x, y, random.between(0.7, 1.1)], () => drawFlower(pen, color));
  }
}
