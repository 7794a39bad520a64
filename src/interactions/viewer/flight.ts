import { contain, type Size } from '../../toolkit/pan_zoom/pan_zoom';
import { flightTime } from './flight_time';
import { createRectTween, getMiddle, type Rect } from './rect_tween';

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
  const view = findPictureView(sheet);
  if (!(view instanceof HTMLImageElement)) return view;
  return { width: view.naturalWidth, height: view.naturalHeight };
}

function findPictureView(sheet: HTMLElement) {
  const canvas = sheet.querySelector('canvas');
  if (canvas?.width) return canvas;
  // Icons are smaller.
  return [...sheet.querySelectorAll('img')].find(
    ({ naturalHeight, clientWidth }) => naturalHeight && clientWidth > innerWidth / 2,
  );
}

/** How far the picture on a page lies beside the page's middle: a video keeps clear of the camera. */
function findShift(sheet: HTMLElement) {
  const box = sheet.getBoundingClientRect();
  const scale = box.width / innerWidth;
  const page = getMiddle(box);
  const picture = getMiddle(findPictureView(sheet)?.getBoundingClientRect() ?? box);
  return { x: (picture.x - page.x) / scale, y: (picture.y - page.y) / scale };
}

/** Where the picture on a page is drawn at the moment, beyond the screen's edges too. */
export function findPictureRect(sheet: HTMLElement): Rect {
  const box = sheet.getBoundingClientRect();
  const scale = box.width / innerWidth;
  const size = measurePicture(sheet);
  const shift = findShift(sheet);
  const page = getMiddle(box);
  const middle = { x: page.x + shift.x * scale, y: page.y + shift.y * scale };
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
  const picture = { ...measurePicture(sheet), ...findShift(sheet) };
  const find = createRectTween(from.rect, to.rect);
  const frames = Array.from({ length: steps + 1 }, (_, step) => {
    const part = step / steps;
    return drawIn(find(part), picture, from.radius + (to.radius - from.radius) * part);
  });
  // What is cut off can't be drawn without the page's thread, so the whole motion runs there.
  return sheet.animate(frames, { duration: flightTime, easing, fill });
}

function drawIn(place: Rect, picture: Rect, radius: number): Keyframe {
  const screen = screenSize();
  const scale = Math.max(place.width / picture.width, place.height / picture.height);
  const middle = getMiddle(place);
  const x = middle.x - screen.width / 2 - picture.x * scale;
  const y = middle.y - screen.height / 2 - picture.y * scale;
  const sides = (screen.width - place.width / scale) / 2;
  const ends = (screen.height - place.height / scale) / 2;
  const edges = [ends + picture.y, sides - picture.x, ends - picture.y, sides + picture.x];
  return {
    transform: `translate3d(${x}px, ${y}px, 0) scale(${scale})`,
    clipPath: `inset(${edges.map((edge) => `${edge}px`).join(' ')} round ${radius / scale}px)`,
  };
}

const screenSize = () => ({ width: innerWidth, height: innerHeight });
