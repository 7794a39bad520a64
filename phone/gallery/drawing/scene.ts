import { Random } from '../random';
import type { Season } from '../season';
import { type Clothes, drawChild, type Face, type Pose, poses, type Who } from './child';
import { coral, lilac, oval, type Pen, white, yellow } from './pen';

export const round = 2 * Math.PI;

/** What a picture is drawn from. Its shorter side is 400 long. */
export interface Scene {
  readonly pen: Pen;
  readonly width: number;
  readonly height: number;
  readonly day: Day;
  /** The same for all pictures of the scene. */
  readonly random: Random;
  /** How far the movement is, up to a full round. After that it begins anew. */
  readonly moment: number;
}

/** What all pictures of a day have in common. */
export interface Day {
  readonly season: Season;
  readonly sky: string;
  readonly isSunny: boolean;
  /** Of walls, balls, balloons and umbrellas. */
  readonly accent: string;
  readonly wall: string;
  readonly clothes: Readonly<Record<Who, Clothes>>;
  readonly family: readonly Who[];
}

const accents = [coral, lilac, yellow, '#8fcdf0', '#a9d98b'];

export function createDay(seed: number, season: Season): Day {
  const random = new Random(seed);
  const isSunny = random.next() < 0.65;
  return {
    season,
    sky: random.pick(
      isSunny ? ['#d3ecfb', '#dff1fa', '#ffeccd', '#fff3c9'] : ['#e4e7f5', '#dfe9ee', '#ece6f7'],
    ),
    isSunny,
    accent: random.pick(accents),
    wall: random.pick(['#fff5cf', '#e9e7fc', '#ffe4dc', '#dff0e4', '#def0f8']),
    clothes: { leaves: dress(random), flower: dress(random), baby: dress(random) },
    family: random.pick([
      ['leaves'],
      ['leaves', 'flower'],
      ['flower', 'baby'],
      ['leaves', 'baby'],
      ['leaves', 'flower', 'baby'],
    ]),
  };
}

function dress(random: Random): Clothes {
  const top = random.pick([coral, yellow, lilac, '#8fcdf0', '#a9d98b', '#ffb7a6', '#ffc971']);
  return {
    top,
    trousers: random.pick(['#7d86c9', '#5f6b8f', '#c39a76', '#e0e1e8']),
    shoes: random.pick([white, yellow, coral]),
    pattern: random.pick(['plain', 'stripes', 'dots', 'heart', 'dungarees']),
  };
}

interface Group {
  /** Where they stand. */
  readonly ground: number;
  /** How tall they are, as a part of the picture's height. */
  readonly size?: readonly [least: number, most: number];
  readonly hat?: Clothes['hat'];
  readonly poses?: readonly (keyof typeof poses)[];
  readonly faces?: readonly Face[];
  readonly most?: number;
  /** The part of the width that is theirs. */
  readonly from?: number;
  readonly to?: number;
  readonly shadow?: string;
}

const allPoses = ['stand', 'cheer', 'wave', 'point', 'run', 'sit', 'clap'] as const;
const sizes = { leaves: 1, flower: 0.9, baby: 0.72 };

/** Children of the family, beside each other. Gives where their heads are. */
export function drawChildren(scene: Scene, group: Group) {
  const { pen, width, height, day, random, moment } = scene;
  const { ground, size = [0.5, 0.78], hat, most = 3, from = 0.06, to = 0.94, shadow } = group;
  const count = Math.min(most, random.count(1, day.family.length));
  const first = random.count(0, day.family.length - count);
  const shown = day.family.slice(first, first + count);
  const room = (width * (to - from)) / count;
  // Upright pictures have room for taller ones.
  const scale = Math.min((random.between(...size) * (400 + height)) / 196, room / 46);
  return shown.map((who, index) => {
    const pose = random.pick(group.poses ?? allPoses);
    const usualFace = random.pick(group.faces ?? (['smile', 'smile', 'laugh', 'wonder'] as const));
    const phase = random.between(0, 6);
    const face = Math.sin(moment * 2 + phase) > 0.8 ? 'laugh' : usualFace;
    const own = scale * sizes[who];
    const x = width * from + room * (index + 0.5) + random.between(-0.12, 0.12) * (room - 50 * own);
    const bounce =
      pose === 'cheer' || pose === 'run' ? Math.abs(Math.sin(moment * 2 + phase)) * 7 : 0;
    const feet = poses[pose].feet[1] + 4;
    const y = ground - feet * own;
    if (shadow) pen.fill(shadow, oval(x, ground, 52 * own, 9 * own));
    pen.at([x, y - bounce * own, own], () =>
      drawChild(pen, {
        who,
        clothes: { ...day.clothes[who], hat },
        pose: move(poses[pose], moment * 4 + phase),
        face,
        look: random.between(-1, 1) * 0.8 + Math.sin(moment + phase) * 0.4,
        lean: random.between(-6, 6) + Math.sin(moment * 2 + phase) * 6,
      }),
    );
    return { x, y, scale: own };
  });
}

/** Raised hands wave, the others hang still. */
function move({ hands: [leftX, leftY, rightX, rightY], feet }: Pose, phase: number): Pose {
  const left = leftY < 32 ? Math.sin(phase) * 4 : 0;
  const right = rightY < 32 ? Math.sin(phase) * 4 : 0;
  return { hands: [leftX + left, leftY - left, rightX + right, rightY + right], feet };
}
