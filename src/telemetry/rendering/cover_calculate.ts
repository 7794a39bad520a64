import type { RenderNode } from './render_node';

/** How much of a node's width and of its height is covered. More than 1 reaches beyond its edge. */
interface Percent {
  readonly width: number;
  readonly height: number;
}

/** A covered rectangle, as it lies in the node that is looked at. */
interface RenderInfo {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

/** A covered part of an axis. */
interface Line {
  readonly min: number;
  readonly max: number;
}

const full: Percent = { width: 1, height: 1 };
const none: Percent = { width: 0, height: 0 };

/** Tells how much of the screen shows something. */
export const CoverCalculate = {
  /** Adds the rectangles that are covered in the node to the list. */
  calculateCoverage(node: RenderNode, covered: RenderInfo[] = []): Percent {
    // A text with a link or a bold word in it covers what it covers without.
    if (node.kind === 'text') return full;
    if (!node.isOffstage) {
      for (const child of node.children) CoverCalculate.findValidChild(child, covered);
    }
    if (covered.length > 0) return CoverCalculate.calculateChildrenCoverage(covered, node.size);
    if (node.kind === 'leaf') return node.size.width > 0 && node.size.height > 0 ? full : none;
    return node.kind === 'box' ? none : full;
  },

  /** Adds a child that is covered for the most part, and otherwise what is covered in it. */
  findValidChild(child: RenderNode, covered: RenderInfo[]) {
    const inChild: RenderInfo[] = [];
    const isFull = isCovered(CoverCalculate.calculateCoverage(child, inChild));
    const { width, height } = child.size;
    for (const info of isFull ? [{ x: 0, y: 0, width, height }] : inChild) {
      covered.push({ ...info, x: child.offset.x + info.x, y: child.offset.y + info.y });
    }
  },

  /** Takes each axis by itself: one thing at the left and one at the top can cover it all. */
  calculateChildrenCoverage(covered: readonly RenderInfo[], size: RenderNode['size']): Percent {
    if (size.width <= 0 || size.height <= 0) return none;
    const horizontal = covered.map(({ x, width }) => ({ min: x, max: x + width }));
    const vertical = covered.map(({ y, height }) => ({ min: y, max: y + height }));
    return {
      width: getCoveredLength(horizontal) / size.width,
      height: getCoveredLength(vertical) / size.height,
    };
  },
};

/** Whether so much is covered that the rest doesn't matter. */
export function isCovered({ width, height }: Percent) {
  return height > 0.8 && width > 0.6;
}

/** How much the lines cover together. Nothing counts before the axis begins. */
function getCoveredLength(lines: Line[]) {
  let length = 0;
  let end = 0;
  for (const { min, max } of lines.sort((a, b) => a.min - b.min)) {
    length += Math.max(max - Math.max(min, end), 0);
    end = Math.max(end, max);
  }
  return length;
}
