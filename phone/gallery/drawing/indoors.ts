/*
 * Paints four scenes inside a house from back to front, so that what comes later hides what lies
 * under it. Walls come first, then the children, and in three of the scenes a table, foam and tub,
 * or a blanket then covers their lower parts. Choices and sizes come from the shared `random`, so
 * its calls must keep their number and order at each moment, or things would jump about. Movement
 * hangs on `moment` in whole turns per round, which lets the last picture lead back to the first.
 */
import { drawChild } from './child';
import { drawHug } from './hug';
import { box, coral, lilac, oval, white, yellow } from './pen';
import { drawChildren, round, type Scene } from './scene';
import {
  drawBall,
  drawBalloon,
  drawBlocks,
  drawCake,
  drawCloud,
  drawDuck,
  drawPlant,
  drawTeddy,
} from './things';
import { grounds } from './views';

/** Children at home. */
export const indoors = {
  home(scene: Scene) {
    const { pen, width, height, day, random } = scene;
    const floor = drawRoom(scene);
    // The room is already painted here, so the hug stands in it and takes the place of rug, plant,
    // children and toy.
    if (random.next() < 0.3) return drawHug(scene);
    // The rug is pale yellow, but pink on days with a yellow accent, so that it differs from a
    // ball in that accent.
    pen.fill(
      day.accent === yellow ? '#ffd3ca' : '#fff5a3',
      oval(width * 0.5, height * 0.92, width * 0.86, height * 0.14),
    );
    pen.at([width * 0.07, floor + 30, random.between(1.5, 2)], () => drawPlant(pen));
    // Picked before the children but painted after them, so the toy lies in front. Moving the pick
    // would shift the random numbers the children get. Their `to: 0.78` leaves the right side to
    // the toy.
    const toy = random.pick(['blocks', 'teddy', 'ball']);
    drawChildren(scene, {
      ground: height * 0.94,
      to: 0.78,
      poses: ['sit', 'clap', 'clap', 'cheer', 'stand', 'point'],
    });
    pen.at([width * 0.87, height * 0.95, 1.5], () => {
      if (toy === 'blocks') drawBlocks(pen, random.count(2, 5));
      else if (toy === 'teddy') drawTeddy(pen);
      else drawBall(pen, day.accent);
    });
  },

  birthday(scene: Scene) {
    const { pen, width, height, day, random, moment } = scene;
    pen.fill(day.wall, box(0, 0, width, height));
    const colors = [coral, yellow, lilac, '#8fcdf0'];
    pen.line(`M0 ${height * 0.06}Q${width / 2} ${height * 0.2} ${width} ${height * 0.06}`);
    for (let index = 0; index < 9; index++) {
      const along = (index + 0.5) / 9;
      // This is the height of the curve above at the same place: its ends are at 0.06, its control
      // point at 0.2, and twice the difference is 0.28. The middle flag has `along` 0.5 and hangs
      // at 0.06 + 0.07 = 0.13 of the height, without a turn. Change the line and this must change
      // too.
      const y = height * (0.06 + 0.28 * along * (1 - along));
      pen.at([width * along, y, 1, (0.5 - along) * 24], () =>
        pen.shape(colors[index % 4] ?? white, 'M-15 0H15L0 30Z'),
      );
    }
    for (const [x, color] of [
      [0.06, day.accent],
      [0.94, coral],
      [0.87, yellow],
    ] as const) {
      const sway = Math.sin(moment + x * 9) * 5;
      pen.at([width * x, height * 0.74, 1.7, sway], () => drawBalloon(pen, color));
    }
    const table = height * random.between(0.76, 0.82);
    // The feet stand 40 below the table's edge, and the tablecloth painted next hides them.
    // Starting at 0.34 leaves the left to the cake.
    drawChildren(scene, {
      ground: table + 40,
      hat: 'party',
      size: [0.5, 0.66],
      from: 0.34,
      to: 0.94,
      most: 2,
      poses: ['cheer', 'clap', 'clap', 'wave'],
      faces: ['laugh', 'smile', 'wonder'],
    });
    pen.shape(white, box(-60, table, width + 120, height));
    // Each scallop is 44 wide, as is the step, so they join without gaps. The first begins at -44,
    // outside the picture.
    for (let x = -22; x < width + 60; x += 44) {
      pen.shape(day.accent, `M${x - 22} ${table}h44q0 24-22 24t-22-24Z`);
    }
    pen.at([width * 0.23, table + 18, Math.min(1.6, width / 260)], () =>
      drawCake(pen, random.count(1, 4)),
    );
  },

  bath(scene: Scene) {
    const { pen, width, height, day, random, moment } = scene;
    pen.fill('#e2f3f7', box(0, 0, width, height));
    for (let x = 40; x < width; x += 66) pen.fill(white, box(x, 0, 3, height));
    for (let y = 30; y < height; y += 66) pen.fill(white, box(0, y, width, 3));
    const edge = height * random.between(0.72, 0.8);
    for (let bubble = 0; bubble < 9; bubble++) {
      // A full round adds exactly 1 before the remainder is taken, so a bubble ends where it
      // began. One that drew 0.75 is at 1.25 % 1 = 0.25 halfway through and so a quarter of the
      // way up from the edge.
      const y = edge - ((random.next() + moment / round) % 1) * edge;
      const x = random.next() * width;
      const size = random.between(12, 34);
      pen.fill('rgb(255 255 255 / 60%)', oval(x, y, size));
      pen.line(oval(x, y, size), '#8fcdf0', 0.7);
    }
    const bare = { top: white, trousers: white, shoes: white, pattern: 'plain' } as const;
    const clothes = { leaves: bare, flower: bare, baby: bare };
    drawChildren(
      { ...scene, day: { ...day, clothes } },
      {
        ground: edge + 70,
        size: [0.5, 0.72],
        most: 2,
        from: 0.15,
        to: 0.85,
        poses: ['cheer', 'clap', 'wave'],
        faces: ['laugh', 'smile', 'wonder'],
      },
    );
    // The ovals are 56 wide but only 34 apart, so they overlap into one row of foam. The tub must
    // come after them, since it cuts off their lower halves and the children.
    for (let x = width * 0.08; x < width * 0.94; x += 34) {
      pen.shape(white, oval(x, edge + Math.sin(x + moment * 2) * 5, 56, 44));
    }
    pen.at([width * random.between(0.7, 0.8), edge + 2, 0.95, Math.sin(moment * 2) * 8], () =>
      drawDuck(pen),
    );
    pen.shape(
      day.accent,
      `M${width * 0.02} ${edge}H${width * 0.98}V${height + 10}H${width * 0.02}Z`,
    );
    pen.shape(white, box(-8, edge - 6, width + 16, 30, 15));
  },

  bed(scene: Scene) {
    const { pen, width, height, day, random, moment } = scene;
    pen.fill('#4d4b78', box(0, 0, width, height));
    for (let star = 0; star < 16; star++) {
      pen.fill(
        '#8d89c4',
        oval(random.next() * width, random.next() * height * 0.6, random.between(4, 9)),
      );
    }
    const moonX = width * random.between(0.66, 0.84);
    pen.at([moonX, height * 0.2, Math.min(width, height) / 400], () =>
      pen.shape(yellow, 'M12-44A44 44 0 1 0 40 22 36 36 0 0 1 12-44Z'),
    );
    const [who = 'leaves'] = day.family.slice(random.count(0, day.family.length - 1));
    const scale = Math.min(width / 130, height / 120);
    const [x, y] = [width * 0.36, height * 0.56];
    // Wider than the picture by 40 at both sides, so that only its upper edge shows.
    pen.shape(
      random.pick(['#c9a27e', '#e3cba8', '#a9a3e0']),
      box(-40, y - 34 * scale, width + 80, height, 26),
    );
    pen.at([x, y, scale], () => {
      pen.shape(white, box(-44, -22, 88, 46, 18));
      pen.at([0, 0, 1, -14 + Math.sin(moment)], () =>
        drawChild(pen, {
          who,
          clothes: day.clothes[who],
          pose: { hands: [-12, 34, 12, 34] },
          face: 'sleep',
        }),
      );
    });
    pen.at([x + 50 * scale, y + 24 * scale, scale * 0.55, 12], () => drawTeddy(pen));
    // The blanket moves on the same sine as the sleeper's slight turn, so both keep one rhythm. It
    // is painted after child and teddy to lie over them.
    const cover = y + 20 * scale + Math.sin(moment) * 3;
    pen.shape(
      day.accent,
      `M-10 ${cover + 12}Q${width * 0.36} ${cover - 16} ${width + 10} ${cover + 10}V${height + 10}H-10Z`,
    );
    for (let row = 0; row < 6; row++) {
      for (let column = 0; column < 12; column++) {
        // Odd rows are shifted by 31, half the column step. Taking the height from `cover` makes
        // the dots move with the blanket.
        const spot = oval(column * 62 + (row % 2) * 31, cover + 44 + row * 42, 13);
        pen.fill(white, spot);
      }
    }
  },
};

/** A room with window and pictures. Gives where its floor begins. */
function drawRoom({ pen, width, height, day, random }: Scene) {
  const floor = height * random.between(0.64, 0.72);
  pen.fill(day.wall, box(0, 0, width, height));
  pen.fill('#ecd3b0', box(0, floor, width, height));
  pen.fill(white, box(0, floor - 9, width, 9));
  const [x, y, side] = [
    width * random.between(0.3, 0.6),
    height * 0.1,
    Math.min(width, height) * 0.36,
  ];
  pen.shape(day.sky, box(x, y, side, side, 8));
  // Cloud and hill are larger or lower than the pane allows and would spill onto the wall without
  // this clip.
  pen.within(box(x, y, side, side, 8), () => {
    pen.at([x + side * 0.6, y + side * 0.55, 0.8], () => drawCloud(pen));
    pen.fill(grounds[day.season][1], oval(x + side * 0.3, y + side * 1.1, side * 1.6, side * 0.7));
  });
  // The view has painted over the inner half of the frame's line, so the frame is drawn again,
  // together with the crossbars.
  pen.line(`${box(x, y, side, side, 8)}M${x + side / 2} ${y}v${side}M${x} ${y + side / 2}h${side}`);
  pen.at([width * 0.14, height * 0.2, 1, -3], () => {
    pen.shape(white, box(-26, -32, 52, 64, 3));
    pen.fill(lilac, box(-19, -25, 38, 50));
    pen.fill(yellow, 'M-19 25V8C-8-2 4 12 19 4V25Z');
    pen.fill(coral, oval(6, -9, 12));
  });
  return floor;
}
