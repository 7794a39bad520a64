import { contain, type Size } from '../../toolkit/pan_zoom/pan_zoom';
import { createRectTween, getMiddle, type Rect } from './rect_tween';

/** As long as the viewer takes to come and go, in milliseconds. */
export const flightTime = 250;

/** Fast at first, then slowly to its place. */
const easing = 'cubic-bezier(0.18, 1, 0.04, 1)';

const steps = 12;

/** The tile in sight from which a page of the viewer comes. */
export function findTile(tag: string | undefined) {
  if (!tag) return undefined;
  const tiles = document.querySelectorAll<HTMLElement>(`[data-hero="${CSS.escape(tag)}"]`);
  return [...tiles].findLast((tile) => {
    const { top, bottom, height } = tile.getBoundingClientRect();
    return height > 0 && bottom > 0 && top < innerHeight && !tile.closest('[data-offstage]');
  });
}

/** The size in which the picture on a page lies there as a whole. A page without one is its own. */
export function measurePicture(sheet: HTMLElement): Size {
  return contain(findPicture(sheet) ?? screenSize(), screenSize());
}

/** The picture on a page in its own pixels, if it is there. */
export function findPicture(sheet: HTMLElement): Size | undefined {
  const canvas = sheet.querySelector('canvas');
  if (canvas?.width) return canvas;
  const { naturalWidth: width = 0, naturalHeight: height = 0 } = sheet.querySelector('img') ?? {};
  return width && height ? { width, height } : undefined;
}

/** Where the picture on a page is drawn at the moment, beyond the screen's edges too. */
export function findPictureRect(sheet: HTMLElement): Rect {
  const box = sheet.getBoundingClientRect();
  const scale = box.width / innerWidth;
  const size = measurePicture(sheet);
  const middle = getMiddle(box);
  const [width, height] = [size.width * scale, size.height * scale];
  return { x: middle.x - width / 2, y: middle.y - height / 2, width, height };
}

/** An end of a flight. */
interface Place {
  readonly rect: Rect;
  /** That of its corners, in pixels. */
  readonly radius: number;
}

/**
 * Moves the picture on a page between two places, whatever shape they have: it is never stretched, but
 * cut off at the sides.
 */
export function fly(sheet: HTMLElement, from: Place, to: Place, fill: FillMode) {
  const picture = measurePicture(sheet);
  const find = createRectTween(from.rect, to.rect);
  const frames = Array.from({ length: steps + 1 }, (_, step) => {
    const part = step / steps;
    return drawIn(find(part), picture, from.radius + (to.radius - from.radius) * part);
  });
  // What is cut off can't be drawn without the page's thread, so the whole motion runs there.
  return sheet.animate(frames, { duration: flightTime, easing, fill });
}

function drawIn(place: Rect, picture: Size, radius: number): Keyframe {
  const screen = screenSize();
  const scale = Math.max(place.width / picture.width, place.height / picture.height);
  const middle = getMiddle(place);
  const x = middle.x - screen.width / 2;
  const y = middle.y - screen.height / 2;
  const sides = (screen.width - place.width / scale) / 2;
  const ends = (screen.height - place.height / scale) / 2;
  return {
    transform: `translate3d(${x}px, ${y}px, 0) scale(${scale})`,
    clipPath: `inset(${ends}px ${sides}px round ${radius / scale}px)`,
  };
}

const screenSize = () => ({ width: innerWidth, height: innerHeight });
