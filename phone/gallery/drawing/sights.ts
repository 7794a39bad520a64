/*
 * Paints landscapes, a city, two pets and a chat screen, with no child in them. Each scene covers
 * the whole picture first and then works from far to near, so hills, water or bars can hide the
 * unfinished lower ends of what stands behind them. The pets share one setting and differ only in
 * the function handed to `drawPet`. Many loops take random numbers, as many as the picture's size
 * and earlier draws call for but never depending on `moment`, so each moment gets the same picture
 * apart from its movement.
 */
import { box, coral, ink, oval, type Pen, white, yellow } from './pen';
import type { Scene } from './scene';
import { drawFir, drawSailboat, drawTree } from './things';
import { drawHill, drawHills, drawSky, grounds } from './views';

/** Pictures without a child. */
export const sights = {
  mountains(scene: Scene) {
    const { pen, width, height, day, random } = scene;
    drawSky(scene);
    const foot = height * 0.62;
    // The ridges go from pale to dark and from left to right, each painted over the one before.
    for (const [index, color] of ['#cfd3ee', '#b3b9e0', '#98a0cf'].entries()) {
      const [x, top] = [
        width * (0.2 + index * 0.3) + random.between(-40, 40),
        foot - random.between(110, 210) - height * 0.08,
      ];
      // Slightly wider than high, so the slopes are a little flatter than 45 degrees. With the top
      // 180 above the foot, `half` is 189.
      const half = (foot - top) * 1.05;
      pen.fill(color, `M${x - half} ${foot + 40}L${x} ${top}L${x + half} ${foot + 40}Z`);
      const snow = (foot - top) * 0.26;
      // The steps add up to a point `snow` left of the top and as far below it, mirroring the
      // first one. As the slopes are flatter than the cap's sides, it stays on the mountain. Minus
      // signs also part the numbers, so `snow` must be positive.
      pen.fill(
        white,
        `M${x} ${top}l${snow} ${snow}-${snow * 0.6}-${snow * 0.25}-${snow * 0.4} ${snow * 0.4}-${snow * 0.5}-${snow * 0.4}-${snow * 0.5} ${snow * 0.25}Z`,
      );
    }
    const [far, middle, near] = grounds[day.season];
    drawHill(scene, far, foot, foot + 20, foot - 20);
    // The firs stand between the far and the middle hill, so they must be painted between the two.
    for (let index = 0; index < 7; index++) {
      pen.at([random.next() * width, foot + random.between(24, 60), random.between(0.7, 1.3)], () =>
        drawFir(pen, '#7fb08f', day.season === 'winter'),
      );
    }
    drawHill(scene, middle, foot + 70, foot + 40, foot + 46);
    drawHill(scene, near, height * 0.9, height * 0.84, height * 0.88);
  },

  lake(scene: Scene) {
    const { pen, width, height, random, moment } = scene;
    const [sky, glow, water] = random.pick([
      ['#ffd9c2', '#ffb199', '#f7a58f'],
      ['#ffe7b0', '#ffcf7d', '#f2b96b'],
      ['#d8d4f7', '#bdb7ef', '#a9a3e0'],
    ] as const);
    const shore = height * random.between(0.5, 0.6);
    pen.fill(sky, box(0, 0, width, height));
    // Reaches far below the shore; the water painted later covers the rest.
    pen.fill(glow, box(0, shore - height * 0.18, width, height));
    const x = width * random.between(0.3, 0.7);
    // The sun's centre is only 20 above the shore and its radius is 65, so hill and water cut it
    // off and it seems to set.
    pen.fill('#fff3c0', oval(x, shore - 20, 130));
    drawHill(scene, '#8b86b8', shore - 20, shore - 60, shore - 16);
    pen.fill(water, box(0, shore, width, height));
    for (let row = 0; row < 9; row++) {
      // The glints share the sun's `x` and shorten downwards, from about 70 to each side in the
      // first row to 38 in the ninth. Each row is a little ahead in the sine, which makes them
      // ripple.
      const half = 70 - row * 4 + Math.sin(moment * 2 + row) * 10;
      pen.line(`M${x - half} ${shore + 14 + row * 17}h${half * 2}`, '#fff3c0', 1.6);
    }
    pen.at(
      [width * random.between(0.2, 0.8), shore + height * 0.2, 1.1, Math.sin(moment) * 3],
      () => drawSailboat(pen),
    );
  },

  city(scene: Scene) {
    const { pen, width, height, random } = scene;
    const isNight = random.next() < 0.5;
    drawSky(scene, isNight ? '#54527f' : '#ffe9d2');
    // The rear houses come first and begin higher, between 0.26 and 0.46 of the height; the front
    // ones begin between 0.46 and 0.66 and hide much of them.
    for (const [color, lit, top] of [
      [isNight ? '#6a689a' : '#dcd9f3', isNight ? '#ffe45c' : white, 0.26],
      [isNight ? '#3f3d63' : '#b4afe6', isNight ? '#ffd76b' : '#f1effc', 0.46],
    ] as const) {
      // The step is at the end of the body, since it needs the random width of the house just
      // drawn.
      for (let x = -20; x < width; ) {
        const [wide, y] = [random.between(56, 96), height * random.between(top, top + 0.2)];
        pen.fill(color, box(x, y, wide, height, 5));
        for (let row = y + 16; row < height * 0.86; row += 24) {
          // Stopping 16 before the wall leaves at least 7 free beside a window 9 wide. A house 56
          // wide has columns at 12 and 32.
          for (let column = x + 12; column < x + wide - 16; column += 20) {
            if (random.next() < 0.6) pen.fill(lit, box(column, row, 9, 12, 2));
          }
        }
        x += wide + random.between(2, 16);
      }
    }
    drawHill(scene, isNight ? '#2f2d4b' : '#b9dc86', height * 0.88, height * 0.9, height * 0.84);
    for (let x = 20; x < width; x += random.between(60, 120)) {
      pen.at([x, height * 0.93, 0.9], () => drawTree(pen, isNight ? '#5d7f6d' : '#9ccf78'));
    }
  },

  cat: (scene: Scene) => drawPet(scene, drawCat),
  dog: (scene: Scene) => drawPet(scene, drawDog),

  screenshot({ pen, width, height, day, random }: Scene) {
    pen.fill('#f4f6f8', box(0, 0, width, height));
    pen.fill(white, box(0, 0, width, 78));
    pen.fill(ink, `${box(20, 14, 34, 9, 4)}${box(width - 56, 14, 36, 9, 4)}`);
    pen.fill('#d0d1d9', box(width / 2 - 60, 44, 120, 14, 7));
    // The last message may reach under the input bar, which is painted afterwards and hides its
    // end.
    for (let y = 104; y < height - 90; ) {
      const isMine = random.next() < 0.45;
      const [wide, high] = [random.between(120, 250), random.pick([38, 38, 62, 120])];
      // Own messages are set from the right, so their right edge stays at `width - 64` whatever
      // their width, clear of the round picture beside them.
      const x = isMine ? width - 64 - wide : 64;
      pen.fill(isMine ? '#fff5a3' : white, box(x, y, wide, high, 14));
      pen.fill(isMine ? coral : day.accent, oval(isMine ? width - 36 : 36, y + 19, 36));
      if (high === 120) pen.fill('#dad8fb', box(x + 10, y + 10, wide - 20, 100, 8));
      else
        for (let line = y + 15; line < y + high - 8; line += 24) {
          pen.fill('#9da0ad', box(x + 16, line, (wide - 32) * random.between(0.5, 1), 8, 4));
        }
      y += high + 22;
    }
    pen.fill(white, box(0, height - 66, width, 66));
    pen.fill('#e0e1e8', box(20, height - 50, width - 84, 32, 16));
    pen.fill(yellow, oval(width - 34, height - 34, 32));
  },
};

/** On a cushion at home, or out on the meadow. */
function drawPet(scene: Scene, draw: (pen: Pen, moment: number) => void) {
  const { pen, width, height, day, random, moment } = scene;
  const ground = height * random.between(0.84, 0.9);
  if (random.next() < 0.5) drawHills(scene);
  else {
    pen.fill(day.wall, box(0, 0, width, height));
    pen.fill('#ecd3b0', box(0, height * 0.66, width, height));
    pen.shape(day.accent, oval(width / 2, ground, Math.min(width * 0.84, 420), 90));
  }
  // Sized by the shorter side: at 400 the factor is 2.3 to 3. The zero point lies on the ground,
  // so the animals are drawn upwards with negative heights.
  const scale = (Math.min(width, height) / 400) * random.between(2.3, 3);
  pen.at([width * random.between(0.42, 0.58), ground, scale], () => draw(pen, moment));
}

function drawCat(pen: Pen, moment: number) {
  const fur = '#ffc58a';
  // The tail is painted first, so that the body covers its root; only the tip sways, by 6 to each
  // side.
  pen.band(fur, `M22-8C50-6 50-30 ${42 + Math.sin(moment * 2) * 6}-44`, 11);
  pen.shape(fur, 'M-28 0C-32-34-16-52 0-52S32-34 28 0Z');
  pen.shape(white, `${oval(-11, -3, 18, 11)}${oval(11, -3, 18, 11)}`);
  pen.shape(fur, 'M-30-62-28-94-12-84Q0-88 12-84L28-94 30-62C30-44 16-38 0-38S-30-44-30-62Z');
  pen.line('M-7-85v9M0-86v11M7-85v9', ink, 0.8);
  // Lines of almost no length become round dots through the pen's round caps, and thickness sets
  // the size of the eyes.
  pen.line('M-12-62v.01M12-62v.01', ink, 2.8);
  pen.shape(coral, 'M-3-55.500h6L0-52Z');
  pen.line('M0-52q-1 5-6 4M0-52q1 5 6 4M-22-56l-16-3M-22-51l-15 3M22-56l16-3M22-51l15 3', ink, 0.8);
}

function drawDog(pen: Pen, moment: number) {
  const fur = '#ecd0a8';
  // Six wags per round, a whole number, so the tail is back in place when the movement begins
  // anew.
  pen.band(fur, `M22-10Q42-18 ${46 + Math.sin(moment * 6) * 7}-36`, 10);
  pen.shape(fur, 'M-28 0C-32-34-16-52 0-52S32-34 28 0Z');
  pen.shape(white, `${oval(-12, -3, 20, 12)}${oval(12, -3, 20, 12)}`);
  // The collar comes before the head, whose lower edge then overlaps it.
  pen.shape(coral, 'M-17-43Q0-33 17-43L18-36Q0-26-18-36Z');
  pen.shape(fur, oval(0, -66, 60, 52));
  pen.shape(
    '#8b6b57',
    'M-24-84C-44-86-48-58-38-46-28-44-24-60-24-84ZM24-84C44-86 48-58 38-46 28-44 24-60 24-84Z',
  );
  pen.shape(white, oval(0, -55, 30, 23));
  pen.line('M-12-71v.01M12-71v.01', ink, 2.8);
  pen.shape(ink, oval(0, -62, 9, 6));
  pen.shape(coral, 'M-4-50h8v5q-4 6-8 0Z');
  pen.line('M0-59v6M-8-53q4 5 8 1 4 4 8-1');
}
