import { cdp } from 'vitest/browser';

/** Tells the browser what a page can't. */
export const session = cdp() as unknown as { send(method: string, args: object): Promise<void> };

export type Point = readonly [x: number, y: number];

/** The tests run in a frame that may be drawn smaller. */
export function inWindow([x, y]: Point, id = 0) {
  const frame = window.frameElement?.getBoundingClientRect() ?? new DOMRect(0, 0, innerWidth);
  const scale = frame.width / innerWidth;
  return { id, x: frame.x + x * scale, y: frame.y + y * scale };
}

/** Where the fingers are from now on. */
export const touch = (type: string, ...points: Point[]) =>
  session.send('Input.dispatchTouchEvent', { type, touchPoints: points.map(inWindow) });

export const mouse = (type: string, point: Point, buttons = 1) =>
  session.send('Input.dispatchMouseEvent', {
    type,
    ...inWindow(point),
    button: 'left',
    buttons,
    clickCount: 1,
  });
