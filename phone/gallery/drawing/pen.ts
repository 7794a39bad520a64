export const ink = '#2b2b35';
export const white = '#ffffff';
export const yellow = '#fff11f';
export const coral = '#ff6e55';
export const lilac = '#a29df2';

/** Where to draw, how large, and turned by how many degrees. */
type Place = readonly [x: number, y: number, scale?: number, turn?: number];

/** Draws shapes given as SVG paths. Their lines are as thick on every scale. */
export class Pen {
  #scale = 1;

  constructor(
    private readonly context: OffscreenCanvasRenderingContext2D,
    private readonly lineWidth: number,
  ) {
    context.lineCap = 'round';
    context.lineJoin = 'round';
  }

  /** What lies in the background has no line. */
  fill(color: string, path: string) {
    this.context.fillStyle = color;
    this.context.fill(new Path2D(path));
  }

  shape(color: string, path: string) {
    this.fill(color, path);
    this.line(path);
  }

  line(path: string, color = ink, thickness = 1) {
    this.context.strokeStyle = color;
    this.context.lineWidth = (this.lineWidth * thickness) / this.#scale;
    this.context.stroke(new Path2D(path));
  }

  /** A band with a line at both sides, as wide as told in the units of the path. */
  band(color: string, path: string, width: number) {
    const shape = new Path2D(path);
    const { context } = this;
    context.strokeStyle = ink;
    context.lineWidth = width + this.lineWidth / this.#scale;
    context.stroke(shape);
    context.strokeStyle = color;
    context.lineWidth = width - this.lineWidth / this.#scale;
    context.stroke(shape);
  }

  /** What is drawn inside has its zero point there. */
  at([x, y, scale = 1, turn = 0]: Place, draw: () => void) {
    const { context } = this;
    const before = this.#scale;
    context.save();
    context.translate(x, y);
    context.rotate((turn * Math.PI) / 180);
    context.scale(scale, scale);
    this.#scale *= Math.abs(scale);
    draw();
    this.#scale = before;
    context.restore();
  }

  /** Only what lies inside the path shows. */
  within(path: string, draw: () => void) {
    this.context.save();
    this.context.clip(new Path2D(path));
    draw();
    this.context.restore();
  }
}

export function oval(x: number, y: number, width: number, height = width) {
  const [a, b] = [width / 2, height / 2];
  return `M${x - a} ${y}a${a} ${b} 0 1 0 ${width} 0a${a} ${b} 0 1 0 ${-width} 0Z`;
}

/** A box with round corners. */
export function box(x: number, y: number, width: number, height: number, corner = 0) {
  const r = Math.min(corner, width / 2, height / 2);
  const turn = (dx: number, dy: number) => `a${r} ${r} 0 0 1 ${dx} ${dy}`;
  return (
    `M${x + r} ${y}h${width - 2 * r}${turn(r, r)}v${height - 2 * r}${turn(-r, r)}` +
    `h${2 * r - width}${turn(-r, -r)}v${2 * r - height}${turn(r, -r)}Z`
  );
}
