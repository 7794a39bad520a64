/*
 * Draws a child from a description of clothes, pose and face, in coordinates around the middle of
 * the head with y growing downwards. A pose tells only where hands and feet end; the limb
 * functions work out the joints from that. Parts are painted from back to front: legs, torso, arms
 * and the head last, which in turn puts hat, sprout and face over itself. Moving a call changes
 * what covers what.
 */
import { box, coral, ink, lilac, oval, type Pen, white, yellow } from './pen';

/** Three children of one family, each to be known by what grows on their head. */
export type Who = 'leaves' | 'flower' | 'baby';

export type Face = 'smile' | 'laugh' | 'wonder' | 'sleep';

/** Where the left and the right one end. */
type Limbs = readonly [leftX: number, leftY: number, rightX: number, rightY: number];

export interface Pose {
  readonly hands: Limbs;
  /** Under a blanket there are none. */
  readonly feet?: Limbs;
}

/**
 * The check against Pose keeps the names of the poses as exact keys. Feet at about 61 carry a
 * standing child; in the two sitting poses they are drawn up to 47.
 */
export const poses = {
  stand: { hands: [-17, 37, 17, 37], feet: [-7, 61, 7, 61] },
  cheer: { hands: [-27, 2, 27, 2], feet: [-8, 61, 8, 61] },
  wave: { hands: [-17, 36, 27, 3], feet: [-7, 61, 7, 61] },
  point: { hands: [-15, 38, 31, 18], feet: [-8, 61, 7, 61] },
  run: { hands: [-25, 24, 24, 31], feet: [-15, 54, 10, 60] },
  sit: { hands: [-15, 37, 15, 37], feet: [-11, 47, 11, 47] },
  clap: { hands: [-5, 30, 5, 30], feet: [-11, 47, 11, 47] },
} as const satisfies Record<string, Pose>;

export interface Clothes {
  readonly top: string;
  /**
   * Also the colour of the bib and straps of dungarees, so it matters even for a pose without
   * feet.
   */
  readonly trousers: string;
  readonly shoes: string;
  readonly pattern: 'plain' | 'stripes' | 'dots' | 'heart' | 'dungarees';
  readonly hat?: 'wool' | 'party' | 'sun' | 'hood' | undefined;
}

interface Child {
  readonly who: Who;
  readonly clothes: Clothes;
  readonly pose: Pose;
  readonly face?: Face;
  /** Where the child looks: from -1, left, to 1. */
  readonly look?: number;
  /** How the head leans, in degrees. */
  readonly lean?: number;
}

/** A child whose head has its middle at the zero point, and a size of 38. */
export function drawChild(pen: Pen, { who, clothes, pose, face, look, lean = 0 }: Child) {
  if (pose.feet) {
    const [leftX, leftY, rightX, rightY] = pose.feet;
    drawLeg(pen, clothes, -1, leftX, leftY);
    drawLeg(pen, clothes, 1, rightX, rightY);
  }
  // The torso reaches down to about 44 and so covers the upper ends of the legs, which begin at
  // 40.
  drawTop(pen, clothes);
  const [leftX, leftY, rightX, rightY] = pose.hands;
  drawArm(pen, clothes, -1, leftX, leftY);
  drawArm(pen, clothes, 1, rightX, rightY);
  // Only the head leans, around its own middle; the body stays upright.
  pen.at([0, 0, 1, lean], () => drawHead(pen, who, clothes.hat, face, look));
}

function drawLeg(pen: Pen, { trousers, shoes }: Clothes, side: number, x: number, y: number) {
  // The point that bends the curve, halfway between hip and foot and one unit further out. A left
  // foot at (-7, 61) gives (-7.5, 50.5).
  const knee = `${side * 4 + x / 2} ${20 + y / 2}`;
  // The trousers end 4 above the middle of the foot, and the shoe drawn next covers that end.
  pen.band(trousers, `M${side * 6} 40Q${knee} ${x} ${y - 4}`, 9.5);
  pen.shape(shoes, oval(x + side, y, 12.5, 8.5));
}

function drawArm(pen: Pen, { top }: Clothes, side: number, x: number, y: number) {
  const [shoulderX, shoulderY] = [side * 10, 22.5];
  // Halfway from shoulder to hand, then 3 outwards and 2.5 down, so that the arm bends. A right
  // hand at (27, 2) gives (21.5, 14.75), and a wrist at (24.28, 5.28).
  const elbow = `${(shoulderX + x) / 2 + side * 3} ${(shoulderY + y) / 2 + 2.5}`;
  // The sleeve ends before the hand.
  const wrist = `${x * 0.84 + shoulderX * 0.16} ${y * 0.84 + shoulderY * 0.16}`;
  // The hand comes first, so that the sleeve lies over its near side.
  pen.shape(white, oval(x, y, 8.8));
  pen.band(top, `M${shoulderX} ${shoulderY}Q${elbow} ${wrist}`, 8.6);
}

function drawTop(pen: Pen, { top, trousers, pattern }: Clothes) {
  const torso = 'M-8 15C-13 17-14.5 34-13.5 42Q0 47 13.5 42C14.5 34 13 17 8 15Z';
  pen.fill(top, torso);
  // Stripes and dungarees are wider than the torso and count on being held inside its outline.
  pen.within(torso, () => {
    // Gives four stripes, at 21, 28.5, 36 and 43.5.
    if (pattern === 'stripes')
      for (let y = 21; y < 46; y += 7.5) pen.fill(white, box(-16, y, 32, 3.4));
    if (pattern === 'dots') {
      for (const [x, y] of [
        [-8, 24],
        [0, 29],
        [8, 24],
        [-8, 35],
        [8, 35],
        [0, 40],
      ] as const) {
        pen.fill(white, oval(x, y, 3.6));
      }
    }
    if (pattern === 'heart') pen.fill(white, heart);
    if (pattern === 'dungarees') {
      pen.shape(trousers, 'M-15 34h8v-8h14v8h8v14h-30Z');
      pen.line('M-7 26l-2-12M7 26l2-12', trousers, 2.4);
    }
  });
  // The outline waits until here because the pattern would otherwise paint over its inner half.
  pen.line(torso);
}

const heart = 'M0 38C-5 34.5-7 32-7 29.4-7 25.5-2 24.8 0 28 2 24.8 7 25.5 7 29.4 7 32 5 34.5 0 38Z';
const leaves =
  'M0-23.3c-7.2.7-11.7-2.6-12.3-9 7.5-1 12.3 2.5 12.3 9ZM0-24.3c0-6 4.4-9.3 12-8.3-.6 6.2-4.9 9.2-12 8.3Z';
const leaf = 'M0-22.5c-1-6 2.6-10 9-10.5 0 6-3.4 10-9 10.5Z';

/**
 * Everything here shares the middle of the head as its zero point, so the lean applied by the
 * caller carries hat, sprout and face along.
 */
function drawHead(pen: Pen, who: Who, hat: Clothes['hat'], face: Face = 'smile', look = 0) {
  // A hood goes behind the head and takes the place of the ears. The head is then 36 wide instead
  // of 38, which leaves more of the hood to see.
  if (hat === 'hood')
    pen.shape(yellow, 'M-24 4C-27-20-12-28 0-28S27-20 24 4C24 16 14 23 0 23S-24 16-24 4Z');
  else {
    pen.shape(white, 'M-19-3.3a4.8 4.8 0 1 0 .8 9.3M19-3.3a4.8 4.8 0 1 1-.8 9.3');
  }
  pen.shape(white, oval(0, 0, hat === 'hood' ? 36 : 38));
  drawHat(pen, hat);
  // It finds its way through every hat.
  pen.at([0, hat === 'party' ? -18 : 0], () => drawSprout(pen, who));
  // Looking aside shifts the whole face by up to 4.5 while the head stays. A baby has its dummy
  // only with the smile, which is also the face when none is given.
  pen.at([look * 4.5, 0], () => drawFace(pen, face, who === 'baby' && face === 'smile'));
}

function drawSprout(pen: Pen, who: Who) {
  pen.line('M0-19v-5');
  if (who === 'leaves') pen.shape(yellow, leaves);
  if (who === 'baby') pen.shape(white, leaf);
  if (who === 'flower') {
    // Five petals, 72 degrees apart. Each is drawn straight above the middle of the flower and
    // turned around it; the yellow centre then covers their inner ends.
    for (let turn = 0; turn < 360; turn += 72) {
      pen.at([0, -28, 1, turn], () => pen.shape(coral, oval(0, -4.6, 6.4)));
    }
    pen.shape(yellow, oval(0, -28, 5.6));
  }
}

/**
 * A hood isn't handled here, since it must lie behind the head and is drawn before it.
 */
function drawHat(pen: Pen, hat: Clothes['hat']) {
  if (hat === 'wool') {
    pen.shape(coral, 'M-18.5-7C-18-17-10-21.5 0-21.5S18-17 18.5-7Z');
    // The brim, from -11 to -4, covers the lower edge of the cap at -7.
    pen.shape(white, box(-20.5, -11, 41, 7, 3.5));
  }
  if (hat === 'sun') {
    pen.shape(white, 'M-13-12C-13-19-8-22 0-22S13-19 13-12Z');
    pen.shape(yellow, 'M-25-8Q0-19 25-8 14-4.5 0-6.5-14-4.5-25-8Z');
  }
  if (hat === 'party') {
    pen.shape(lilac, 'M-10-15.5 0-39 10.5-15.5Q0-20.5-10-15.5Z');
    pen.line('M-5.5-24.5l11.5 4M-1.5-32.5l5 2', white);
  }
}

function drawFace(pen: Pen, face: Face, hasDummy: boolean) {
  pen.line('M-11.5 5h1.5M10 5h1.5', coral, 3);
  if (face === 'sleep') pen.line('M-10-1q2.6 2.4 5.2 0M4.8-1q2.6 2.4 5.2 0');
  else pen.line('M-7.5-1.6v.01M7.5-1.6v.01', ink, 2.7);
  // The dummy replaces the mouth, so the two are never drawn together.
  if (hasDummy) {
    pen.shape(yellow, oval(0, 7.5, 9.5, 7));
    pen.shape(white, oval(0, 7.5, 4));
  } else if (face === 'laugh') pen.shape(coral, 'M-5.5 5.5Q0 6.5 5.5 5.5 4.5 12 0 12T-5.5 5.5Z');
  else if (face === 'wonder') pen.shape(coral, oval(0, 8, 4.6, 5.4));
  else pen.line('M-5 6.4c3 2.6 7 2.6 10 0');
}
