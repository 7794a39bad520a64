/*
 * Paints five scenes in the open, starting with sky and hills and ending with whatever is nearest,
 * such as rain, flakes or a toy. Most children come from `drawChildren`, whose returned places let
 * a balloon or umbrella be set beside a child; the playground draws its main child itself, to fit
 * it to swing or slide. As `random` is shared by the pictures of a scene, its calls must not
 * depend on `moment`. What moves does so in whole cycles per round, so the movement can repeat
 * without a jump.
 */
import { drawChild, poses } from './child';
import { drawHug } from './hug';
import { box, oval, white } from './pen';
import { type Day, drawChildren, round, type Scene } from './scene';
import {
  drawBall,
  drawBalloon,
  drawFir,
  drawKite,
  drawParasol,
  drawSailboat,
  drawSandcastle,
  drawSnowman,
  drawUmbrella,
} from './things';
import { drawHill, drawHills, drawSky, grounds } from './views';

/** Children out of doors. */
export const outdoors = {
  meadow(scene: Scene) {
    const { pen, width, height, day, random, moment } = scene;
    drawHills(scene);
    if (random.next() < 0.22) return drawHug(scene);
    const toy = random.pick(['kite', 'ball', 'balloon', 'none']);
    const sway = Math.sin(moment) * 8;
    // The kite is painted before the children and so flies behind them, while ball and balloon
    // come after and lie in front.
    if (toy === 'kite') pen.at([width * 0.82 + sway, height * 0.24, 1.2, 16], () => drawKite(pen));
    const [child] = drawChildren(scene, {
      ground: height * random.between(0.88, 0.95),
      shadow: grounds[day.season][1],
      hat: getHat(day),
    });
    if (toy === 'ball') {
      pen.at([width * 0.12 + sway * 3, height * 0.95, 1.9], () => drawBall(pen, day.accent));
    }
    if (toy === 'balloon' && child) {
      // Offsets from the child's zero point grow with the child: at scale 2 the balloon is set 34
      // to the left and 72 below it.
      const hand = [child.x - 17 * child.scale, child.y + 36 * child.scale] as const;
      pen.at([...hand, child.scale * 0.9, sway - 14], () => drawBalloon(pen, day.accent));
    }
  },

  playground(scene: Scene) {
    const { pen, width, height, day, random, moment } = scene;
    drawHills(scene);
    drawHill(scene, '#f6e2b3', height * 0.78, height * 0.8, height * 0.74);
    const hat = getHat(day);
    // The first of the family plays here, and the rest are offered to `drawChildren` below, so
    // nobody appears twice.
    const [who = 'leaves'] = day.family;
    const clothes = { ...day.clothes[who], hat };
    const size = Math.min(width * 0.56, height * 0.62) / 100;
    const ground = height * 0.93;
    if (random.next() < 0.5) {
      // A swing, seen from the front.
      const swing = Math.sin(moment * 2 + random.next() * 6);
      pen.at([width * 0.33, ground, size], () => {
        pen.band(day.accent, 'M-42 0-30-118H30L42 0', 7);
        // `swing` runs from -1 to 1. The seat is lowest, at -24, in the middle and rises to -32 at
        // both ends, while the scale grows from 0.65 to 0.79, which makes the child seem to come
        // nearer.
        const seat = -24 - Math.abs(swing) * 8;
        const scale = 0.72 + swing * 0.07;
        // The minus before the first number is both its sign and what parts it from -116, so the
        // number must stay positive. At rest it is 17 * 0.72 + 3 = 15.24.
        pen.line(`M-15-116-${17 * scale + 3} ${seat}M15-116 ${17 * scale + 3} ${seat}`);
        pen.shape('#c9a27e', box(-21, seat, 42, 6, 3));
        pen.at([0, seat - 38 * scale, scale], () =>
          drawChild(pen, {
            who,
            clothes,
            pose: {
              hands: [-22, 12, 22, 12],
              feet: [-8, 52 + swing * 4, 8, 52 + swing * 4],
            },
            face: 'laugh',
          }),
        );
      });
    } else {
      // Runs from 0 to 1 once per round from a random start, then jumps back to the top of the
      // slide.
      const way = (moment / round + random.next()) % 1;
      pen.at([width * 0.33, ground, size], () => {
        pen.line('M-34 0V-88M-14 0V-88M-34-22H-14M-34-44H-14M-34-66H-14', '#8b7a76', 1.8);
        pen.band(day.accent, 'M-36-84H-8C12-84 22-8 62-6', 13);
        // Height follows a curve that is flat at both ends and steep between them, like the chute.
        // Halfway, `way` 0.5 gives x = 17 and y = -102 + 0.5 * 74 = -65.
        const [x, y] = [-12 + way * 58, -102 + way * way * (3 - 2 * way) * 74];
        pen.at([x, y - 18, 0.62, way * 14], () =>
          drawChild(pen, {
            who,
            clothes,
            pose: {
              hands: poses.cheer.hands,
              feet: [4, 46, 17, 45],
            },
            face: 'laugh',
          }),
        );
      });
    }
    // With a single child the remaining family would be empty, and `drawChildren` would have
    // nobody to choose from.
    if (day.family.length > 1) {
      const others = { ...scene, day: { ...day, family: day.family.slice(1) } };
      drawChildren(others, {
        ground,
        hat,
        from: 0.6,
        most: 1,
        shadow: '#e8cd92',
        poses: ['stand', 'wave', 'cheer'],
      });
    }
  },

  beach(scene: Scene) {
    const { pen, width, height, day, random, moment } = scene;
    drawSky(scene, random.pick(['#d3ecfb', '#dff1fa', '#ffe9cf']));
    const sea = height * random.between(0.38, 0.48);
    pen.fill('#9fdcec', box(0, sea, width, height));
    for (let y = sea + 14, row = 0; y < height * 0.66; y += 20, row++) {
      // Waves repeat every 140 and move by 140 per round, so the end matches the start. The 97
      // shifts each row against the last: row 2 begins at 194 % 140 - 140 = -86, left of the
      // picture, so no gap opens there.
      const x = ((row * 97 + (moment / round) * 140) % 140) - 140;
      for (let wave = x; wave < width; wave += 140) {
        pen.line(`M${wave} ${y}q12-7 24 0t24 0`, white, 1.1);
      }
    }
    pen.at([width * random.between(0.55, 0.9), sea + 8, 0.62, Math.sin(moment) * 4], () =>
      drawSailboat(pen),
    );
    // The white lies slightly higher than the sand painted over it, so a strip of surf is left,
    // and only its last height moves with the sea.
    drawHill(scene, white, height * 0.66, height * 0.62, height * 0.655 + Math.sin(moment) * 4);
    drawHill(scene, '#fbe6b0', height * 0.68, height * 0.64, height * 0.68);
    const side = width * 0.14;
    if (random.next() < 0.6)
      pen.at([side, height * 0.86, 2, -9], () => drawParasol(pen, day.accent));
    const ground = height * 0.93;
    drawChildren(scene, { ground, hat: 'sun', from: 0.2, to: 0.82, shadow: '#efd28d' });
    pen.at([width * 0.87, ground + 8, random.between(1, 1.5)], () => drawSandcastle(pen));
  },

  rain(scene: Scene) {
    const { pen, width, height, day, random, moment } = scene;
    // The copy turns this scene grey without touching the day that other pictures share.
    drawHills({ ...scene, day: { ...day, isSunny: false, sky: '#d5dbe8' } });
    const ground = height * 0.92;
    pen.fill('#bcd9ea', oval(width * 0.5, ground + 2, width * 0.8, 40));
    pen.line(`M${width * 0.3} ${ground + 8}h40M${width * 0.62} ${ground + 2}h26`, white);
    const children = drawChildren(scene, {
      ground,
      hat: 'hood',
      poses: ['wave', 'stand', 'run', 'cheer'],
    });
    const [child] = children;
    // The umbrella is placed for one child alone, so with more of them there is none.
    if (child && children.length === 1) {
      pen.at([child.x - 17 * child.scale, child.y + 37 * child.scale, child.scale * 0.95, -8], () =>
        drawUmbrella(pen, day.accent),
      );
    }
    for (let drop = 0; drop < 46; drop++) {
      const x = random.next() * (width + 60);
      // The 4 must stay a whole number: each drop falls four times per round and is then back at
      // its start.
      const y = ((random.next() + (moment / round) * 4) % 1) * height;
      pen.line(`M${x} ${y}l-5 15`, '#8fb4d6', 0.8);
    }
  },

  snow(scene: Scene) {
    const { pen, width, height, day, random, moment } = scene;
    drawSky(scene, day.isSunny ? '#d7ebf8' : '#dcdff0');
    const horizon = height * random.between(0.45, 0.56);
    drawHill(scene, '#eef4fb', horizon, horizon + 20, horizon - 40);
    for (let index = random.count(2, 4); index > 0; index--) {
      pen.at(
        [random.next() * width, horizon + random.between(14, 34), random.between(0.9, 1.5)],
        () => drawFir(pen, '#8fbf9f', true),
      );
    }
    drawHill(scene, white, horizon + 56, horizon + 34, horizon + 22);
    drawHill(scene, '#eaf1fa', height * 0.87, height * 0.91, height * 0.82);
    // Kept because it is needed twice: a second draw could leave the children standing in the
    // snowman's place.
    const hasSnowman = random.next() < 0.6;
    if (hasSnowman)
      pen.at([width * 0.82, height * 0.92, Math.min(2.2, width / 230)], () => drawSnowman(pen));
    drawChildren(scene, {
      ground: height * 0.93,
      hat: 'wool',
      to: hasSnowman ? 0.68 : 1,
      shadow: '#d4e1f0',
    });
    for (let flake = 0; flake < 40; flake++) {
      // Each flake falls the full height once per round; its number shifts the sideways sine so
      // that they don't drift in step.
      const y = ((random.next() + moment / round) % 1) * height;
      pen.fill(
        white,
        oval(random.next() * width + Math.sin(moment + flake) * 6, y, random.between(4, 9)),
      );
    }
  },
};

/**
 * Without a hat outside winter. Being a constant, it is set only after `outdoors`, which works
 * because the scenes call it later.
 */
const getHat = ({ season }: Day) => (season === 'winter' ? ('wool' as const) : undefined);
