interface Point {
  readonly x: number;
  readonly y: number;
}

/** What the fingers have done since the last time. */
export interface FingerMove extends Point {
  /** How much further they are apart, as a factor. */
  readonly zoom: number;
  /** Between the fingers, counted from the middle of the element. */
  readonly middle: Point;
  readonly fingers: number;
}

/** Hears of fingers, or of a mouse with its button down. */
export interface FingerListener {
  /** The first finger is down. It may be a tap. */
  hold(): void;
  /** It is no tap. Gives the way on which that became clear, if it was one finger's. */
  begin(way: Point | undefined): void;
  move(move: FingerMove): void;
  /** The last finger is up, also after a tap. Gives its speed in pixels a millisecond. */
  end(speed: Point): void;
  /** The mouse's wheel. Without it the wheel scrolls. */
  zoom?(factor: number, middle: Point): void;
}

/** How far a finger moves, in pixels, until it is clear where it goes. */
const slop = 10;

/** The moves of the last so many milliseconds tell the speed. */
const speedTime = 80;

/** Tells what happens on an element until the signal aborts. The browser does nothing of its own there. */
export function followFingers(element: HTMLElement, listener: FingerListener, signal: AbortSignal) {
  const fingers = new Map<number, Point>();
  let start: Point = { x: 0, y: 0 };
  let isDragging = false;
  let track: (Point & { time: number })[] = [];

  const getGrip = () => {
    const points = [...fingers.values()];
    const x = average(points.map((point) => point.x));
    const y = average(points.map((point) => point.y));
    const spread = average(points.map((point) => Math.hypot(point.x - x, point.y - y)));
    return { x, y, spread };
  };

  const fromMiddle = ({ x, y }: Point) => {
    const box = element.getBoundingClientRect();
    return { x: x - box.x - box.width / 2, y: y - box.y - box.height / 2 };
  };

  const begin = (way?: Point) => {
    isDragging = true;
    // From here on nothing under the fingers is tapped.
    for (const id of fingers.keys()) element.setPointerCapture(id);
    listener.begin(way);
  };

  const down = (event: PointerEvent) => {
    if (event.button !== 0) return;
    if (event.isPrimary) {
      // Nobody tells of a finger any longer once what it touched has gone.
      fingers.clear();
      isDragging = false;
    }
    fingers.set(event.pointerId, toPoint(event));
    event.target?.addEventListener('pointermove', moveFromGone, { signal });
    event.target?.addEventListener('pointerup', upFromGone, { signal });
    event.target?.addEventListener('pointercancel', upFromGone, { signal });
    if (fingers.size === 1) {
      start = toPoint(event);
      track = [];
      listener.hold();
    } else if (isDragging) element.setPointerCapture(event.pointerId);
    else begin();
  };

  const move = (event: PointerEvent) => {
    if (!fingers.has(event.pointerId)) return;
    // A mouse may have been let go where nobody told.
    if (event.buttons === 0) {
      up(event);
      return;
    }
    const before = getGrip();
    fingers.set(event.pointerId, toPoint(event));
    const now = getGrip();
    if (!isDragging) {
      const way = { x: now.x - start.x, y: now.y - start.y };
      if (Math.hypot(way.x, way.y) >= slop) begin(way);
      return;
    }
    track.push({ x: now.x - before.x, y: now.y - before.y, time: event.timeStamp });
    listener.move({
      x: now.x - before.x,
      y: now.y - before.y,
      zoom: before.spread > 0 ? now.spread / before.spread : 1,
      middle: fromMiddle(now),
      fingers: fingers.size,
    });
  };

  const up = ({ pointerId, type, timeStamp }: PointerEvent) => {
    if (!fingers.delete(pointerId) || fingers.size > 0) return;
    isDragging = false;
    // What the browser has taken away was not let go.
    const isLetGo = type !== 'pointercancel';
    const [first, ...last] = track.filter(({ time }) => isLetGo && timeStamp - time < speedTime);
    const time = (last.at(-1)?.time ?? 0) - (first?.time ?? 0);
    const getSpeed = (ways: readonly number[]) => (time > 0 ? sum(ways) / time : 0);
    listener.end({ x: getSpeed(last.map(({ x }) => x)), y: getSpeed(last.map(({ y }) => y)) });
  };

  // What was touched may leave the element. In a frame nobody else hears of the finger then.
  const isGone = (event: Event) => !element.contains(event.currentTarget as Node);
  const moveFromGone = (event: Event) => isGone(event) && move(event as PointerEvent);
  const upFromGone = (event: Event) => isGone(event) && up(event as PointerEvent);

  const wheel = (event: WheelEvent) => {
    event.preventDefault();
    if (fingers.size > 0) return;
    const pixels = event.deltaMode === WheelEvent.DOM_DELTA_LINE ? event.deltaY * 16 : event.deltaY;
    listener.zoom?.(2 ** (-pixels / 300), fromMiddle(toPoint(event)));
  };

  element.style.touchAction = 'none';
  element.addEventListener('pointerdown', down, { signal });
  element.addEventListener('pointermove', move, { signal });
  element.addEventListener('pointerup', up, { signal });
  element.addEventListener('pointercancel', up, { signal });
  if (listener.zoom) element.addEventListener('wheel', wheel, { signal, passive: false });
}

function toPoint({ clientX, clientY }: MouseEvent): Point {
  return { x: clientX, y: clientY };
}

function sum(values: readonly number[]) {
  return values.reduce((total, value) => total + value, 0);
}

function average(values: readonly number[]) {
  return sum(values) / values.length;
}
