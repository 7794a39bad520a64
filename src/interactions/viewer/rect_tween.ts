export interface Rect {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

/**
 * The way of a photo between its tile and the viewer: its middle goes along a circle, and its size
 * changes evenly. Gives where it is after a part of the way.
 */
export function createRectTween(begin: Rect, end: Rect) {
  const from = getMiddle(begin);
  const to = getMiddle(end);
  const way = { x: to.x - from.x, y: to.y - from.y };
  // It sets off along the longer side, and turns by twice the angle between that and the straight way.
  const isUpright = Math.abs(way.y) > Math.abs(way.x);
  const [long, short] = isUpright ? [way.y, way.x] : [way.x, way.y];
  const turn = long === 0 ? 0 : 2 * Math.atan(short / long);
  return (part: number): Rect => {
    const isStraight = Math.abs(turn) < 0.001;
    const ahead = isStraight ? part : Math.sin(turn * part) / Math.sin(turn);
    const aside = isStraight ? part : (1 - Math.cos(turn * part)) / (1 - Math.cos(turn));
    const x = from.x + way.x * (isUpright ? aside : ahead);
    const y = from.y + way.y * (isUpright ? ahead : aside);
    const width = begin.width + (end.width - begin.width) * part;
    const height = begin.height + (end.height - begin.height) * part;
    return { x: x - width / 2, y: y - height / 2, width, height };
  };
}

export function getMiddle({ x, y, width, height }: Rect) {
  return { x: x + width / 2, y: y + height / 2 };
}
