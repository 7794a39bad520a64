/*
 * Draws the props of the pictures, each as a few SVG paths handed to a pen that the caller gives.
 * Up is negative y, so a path from 0 0 to 0 -90 rises. A caller first moves and scales the pen to
 * a place, as the hills do for their trees, and then calls one of these. Nothing is kept between
 * calls and nothing here is random, so the same arguments lead to the same picture. Inside a
 * function the order matters, since later paths cover earlier ones.
 */
import { box, coral, ink, lilac, oval, type Pen, white, yellow } from './pen';

// Each stands on its zero point, or hangs from it, and is about 100 high.

export function drawCloud(pen: Pen) {
  pen.fill(white, 'M-50 0C-62 0-62-20-46-20-46-38-20-42-12-28 0-44 30-38 30-20 50-24 58 0 42 0Z');
}

export function drawTree(pen: Pen, crown: string, dots?: string) {
  // Trunk and branch end at -46 and -44, inside the crown, which is drawn after them and hides
  // both ends.
  pen.band('#c9a27e', 'M0 0V-46M0-30 14-44', 9);
  pen.shape(
    crown,
    'M-24-38C-46-40-44-68-28-70-30-94 0-104 12-90 32-96 46-74 34-62 46-46 26-32 12-40 0-32-14-32-24-38Z',
  );
  if (dots) {
    for (const [x, y] of [
      [-26, -54],
      [-8, -80],
      [12, -62],
      [26, -76],
      [-6, -50],
    ] as const) {
      pen.fill(dots, oval(x, y, 7));
    }
  }
}

export function drawBareTree(pen: Pen) {
  pen.line('M0 0V-84M0-34 24-66M0-48-26-76M12-50 32-54M-12-61-14-82M0-66 12-88', '#8b7a76', 1.8);
}

export function drawFir(pen: Pen, color: string, hasSnow: boolean) {
  pen.band('#c9a27e', 'M0 0v-14', 9);
  pen.shape(color, 'M0-100 22-62H12L30-36H18L36-10H-36L-18-36H-30L-12-62H-22Z');
  // The snow follows the sides of the tip: 14 away from the middle the fir's edge is at about -76,
  // where the snow ends too. Another outline for the fir needs another cap.
  if (hasSnow) pen.shape(white, 'M0-100 14-76Q6-70 0-76-6-70-14-76Z');
}

export function drawFlower(pen: Pen, color: string) {
  pen.line('M0 0V-16', '#7fae5a');
  for (const turn of [0, 72, 144, 216, 288]) {
    // Each petal is drawn 5 above a centre that was moved to 0 -20 and turned, so the five form a
    // ring; with turn 0 its middle lies at 0 -25. The white oval comes last and covers the place
    // where they meet.
    pen.at([0, -20, 1, turn], () => pen.fill(color, oval(0, -5, 7)));
  }
  pen.fill(white, oval(0, -20, 5.5));
}

export function drawBalloon(pen: Pen, color: string) {
  pen.line('M0 0C-6-20 6-34 0-52');
  pen.shape(color, 'M0-52C-18-60-24-74-22-86-18-106 18-106 22-86 24-74 18-60 0-52Z');
  pen.line('M-12-88q2-7 8-9', white, 1.4);
}

export function drawBall(pen: Pen, color: string) {
  pen.shape(white, oval(0, -14, 28));
  pen.within(oval(0, -14, 28), () => {
    pen.shape(color, 'M-14-28Q4-14-14 0Z');
    pen.shape(color, 'M14-28Q-4-14 14 0Z');
  });
  // The coloured parts reach the rim and paint over it, so the outline is drawn once more at the
  // end.
  pen.line(oval(0, -14, 28));
}

export function drawKite(pen: Pen) {
  pen.line('M0 0C-10 20 14 30 2 52');
  pen.shape(yellow, 'M0-50 26-14 0 0-26-14Z');
  pen.line('M0-50V0M-26-14H26');
  pen.fill(coral, 'M-4 14l10 6-1-11Zm12 16-11-5 2 11Z');
}

export function drawSnowman(pen: Pen) {
  pen.line('M-20-48-42-62M20-48 42-64', '#8b7a76', 1.6);
  pen.shape(white, oval(0, -24, 58, 52));
  pen.shape(white, oval(0, -66, 40, 38));
  pen.shape(coral, 'M-18-52Q0-42 18-52L20-46Q12-40 8-41L10-24 1-25 2-40Q-10-40-20-46Z');
  // Strokes of 0.01 consist of little but their line ends, which makes them dots about as wide as
  // the line.
  pen.line('M-7-71v.01M7-71v.01M0-34v.01M0-20v.01', ink, 2.4);
  pen.shape('#ffb35c', 'M0-67 17-63 0-61Z');
  pen.shape(lilac, 'M-13-83V-100H13V-83H20V-79H-20V-83Z');
}

export function drawTeddy(pen: Pen) {
  const fur = '#e9c79c';
  pen.shape(fur, oval(0, -28, 42, 44));
  pen.shape(fur, `${oval(-17, -8, 20, 17)}${oval(17, -8, 20, 17)}`);
  pen.shape(fur, `${oval(-17, -84, 17)}${oval(17, -84, 17)}`);
  pen.shape(fur, oval(0, -68, 46, 40));
  pen.fill(white, oval(0, -61, 20, 15));
  pen.line('M-10-72v.01M10-72v.01M0-65v.01', ink, 2.6);
  pen.line('M-4-59q4 3 8 0');
}

export function drawDuck(pen: Pen) {
  pen.shape(
    yellow,
    'M-34-24C-36-2-20 0 0 0S36-4 34-28C24-22 16-22 8-26 20-36 18-60-2-60S-24-44-16-32C-24-28-30-26-34-24Z',
  );
  pen.shape(coral, 'M-22-46-36-40-20-36Z');
  pen.line('M-7-48v.01', ink, 2.6);
}

export function drawSandcastle(pen: Pen) {
  const sand = '#f5d489';
  pen.shape(sand, 'M-46 0-40-40H-30V-32H-20V-40H-10V-32H10V-40H20V-32H30V-40H40L46 0Z');
  pen.shape(sand, 'M-16-34V-66H-8V-58H8V-66H16V-34Z');
  pen.line('M0-58V-92');
  pen.shape(coral, 'M0-92 22-84 0-76Z');
  pen.shape(white, 'M-8 0V-12a8 8 0 0 1 16 0V0Z');
}

export function drawParasol(pen: Pen, color: string) {
  pen.line('M0 0V-92', '#8b7a76', 2);
  const cloth =
    'M-56-62C-50-100-22-112 0-112S50-100 56-62Q46-70 36-62 26-70 12-62 0-70-12-62-26-70-36-62-46-70-56-62Z';
  pen.fill(white, cloth);
  // The stripes run out to -80 while the cloth ends at -56: the clip cuts them off along its
  // curved hem.
  pen.within(cloth, () => {
    pen.fill(color, 'M0-114-14-60H-38Z');
    pen.fill(color, 'M0-114 12-60H36Z');
    pen.fill(color, 'M0-114-80-70-56-50ZM0-114 60-90 70-50Z');
  });
  pen.line(cloth);
}

export function drawSailboat(pen: Pen) {
  pen.shape(white, 'M2-90V-22H46Z');
  pen.shape(coral, 'M-4-80V-22H-32Z');
  pen.shape(white, 'M-42-14H46L34 4H-30Z');
}

export function drawCake(pen: Pen, candles: number) {
  pen.shape(white, oval(0, 0, 120, 16));
  pen.shape('#ffe3a8', 'M-46-46V-4Q0 6 46-4V-46Z');
  pen.shape(coral, 'M-46-46V-28Q-38-16-30-28T-14-26 2-26 18-26 34-28Q42-18 46-28V-46Q0-56-46-46Z');
  for (let index = 0; index < candles; index++) {
    // Centres the row: three candles stand at -18, 0 and 18. Up to five fit on the cake, whose
    // sides are at -46 and 46; a sixth would stick out.
    const x = (index - (candles - 1) / 2) * 18;
    pen.shape(white, box(x - 3, -72, 6, 24, 2));
    pen.shape(yellow, `M${x} -88C${x + 8} -78 ${x + 5} -74 ${x} -74S${x - 8} -78 ${x} -88Z`);
  }
}

export function drawBlocks(pen: Pen, count: number) {
  const colors = [coral, yellow, lilac, '#bfe3c4', white];
  for (let index = 0; index < count; index++) {
    // The sine gives a crooked tower that is the same each time: the first blocks are shifted by
    // 0, 3.7 and -5, never by more than 5.
    const lean = Math.sin(index * 2.3) * 5;
    pen.shape(colors[index % colors.length] ?? white, box(lean - 15, -30 * (index + 1), 30, 30, 4));
  }
}

export function drawPlant(pen: Pen) {
  pen.line('M0-34C0-56-2-70 0-92M0-46C-10-54-22-56-30-70M0-50C10-58 20-60 28-78', '#6f9c57', 1.4);
  for (const [x, y, turn] of [
    [0, -92, 0],
    [-30, -70, -42],
    [28, -78, 34],
  ] as const) {
    pen.at([x, y, 1.25, turn], () => pen.shape('#bfe08f', 'M0 6C-12-1-12-18 0-26 12-18 12-1 0 6Z'));
  }
  // Comes last, to cover the foot of the middle stem at -34 with its rim at -36.
  pen.shape(coral, 'M-20-36H20L14 0H-14Z');
}

export function drawUmbrella(pen: Pen, color: string) {
  pen.line('M0 0V-78', '#8b7a76', 1.8);
  pen.shape(
    color,
    'M-54-70C-48-104-20-112 0-112S48-104 54-70Q44-78 34-70 22-78 10-70 0-76-10-70-22-78-34-70-44-78-54-70Z',
  );
  pen.line('M0-112Q-16-92-10-70M0-112Q16-92 10-70');
}
