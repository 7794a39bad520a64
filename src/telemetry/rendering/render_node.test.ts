/*
 * Checks the search for scrollers, the test for content and the coverage on trees of plain
 * objects, without any layout. Most trees hang in a box of 100 by 100 pixels, so a covered length
 * of 30 reads as 0.3. Offsets are relative to the parent, as in the page.
 */
import { expect, test } from 'vitest';
import { ContentfulValidator } from './contentful_validator';
import { CoverCalculate } from './cover_calculate';
import type { RenderNode } from './render_node';
import { RenderObjectUtil } from './render_object_util';

/** A node of a size at a place, both as [x, y]. */
function node(
  kind: RenderNode['kind'],
  [x, y]: [number, number] = [0, 0],
  [width, height]: [number, number] = [0, 0],
  children: RenderNode[] = [],
  more: Partial<RenderNode> = {},
): RenderNode {
  const offset = { x, y };
  const size = { width, height };
  // What is given in `more` comes last and so replaces the defaults.
  return { kind, offset, size, children, isOffstage: false, scrollOffset: undefined, ...more };
}

const box = (children: RenderNode[], more?: Partial<RenderNode>) =>
  node('box', [0, 0], [100, 100], children, more);

test('what scrolls is found from the last child to the first, and not out of sight', () => {
  const scroller = (scrollOffset: number, children: RenderNode[] = []) =>
    box(children, { scrollOffset });
  const root = box([
    scroller(1, [box([scroller(2)]), scroller(3)]),
    box([scroller(4)], { isOffstage: true }),
    scroller(5),
  ]);
  const found = RenderObjectUtil.getScrollRenderObject(root);
  // The last child, 5, is taken first. The offstage box is skipped together with its 4. Then comes
  // 1, and of its children 3 before the box that holds 2.
  expect(found.map(({ scrollOffset }) => scrollOffset)).toEqual([5, 1, 3, 2]);
});

test.each<[string, RenderNode, boolean]>([
  ['a text deep down', box([box([]), box([node('text')])]), true],
  ['a picture', box([node('image')]), true],
  ['neither a texture nor a control', box([node('texture'), node('leaf')]), false],
  ['nothing out of sight', box([box([node('text')], { isOffstage: true })]), false],
])('content is %s', (_, root, isValid) => {
  // Textures and leaves aren't content, though they do count as covered in the table below.
  expect(ContentfulValidator.isValid(root)).toBe(isValid);
});

test.each<[string, RenderNode[], [width: number, height: number]]>([
  ['nothing', [box([])], [0, 0]],
  ['a leaf with a size', [node('leaf', [0, 0], [50, 100]), node('leaf')], [0.5, 1]],
  ['halves side by side', [half('image', 0), half('texture', 50)], [1, 1]],
  [
    'lines that meet and one that joins them',
    [0, 20, 10].map((x) => node('text', [x, x], [10, 10])),
    [0.3, 0.3],
  ],
  ['what reaches beyond the edges', [node('image', [-50, 50], [100, 100])], [0.5, 1]],
  [
    'what lies in a child that is hardly covered, where it lies',
    [node('box', [50, 50], [50, 50], [node('text', [10, 10], [20, 20])])],
    [0.2, 0.2],
  ],
  [
    'a child that is covered for the most part, as a whole',
    [node('box', [0, 0], [50, 50], [node('text', [0, 0], [31, 41])])],
    [0.5, 0.5],
  ],
  [
    'no more of a child that is covered just so far',
    [node('box', [0, 0], [50, 50], [node('text', [0, 0], [31, 40])])],
    [0.31, 0.4],
  ],
  ['nothing out of sight', [box([half('image', 0)], { isOffstage: true })], [0, 0]],
])('covered is %s', (_, children, [width, height]) => {
  // Each axis is measured by itself: texts at 0, 20 and 10, each 10 long, join to 30 of 100 on
  // both. A text at 10 in a box at 50 covers 60 to 80, thus 0.2. Of a child with 2500 square
  // pixels, 31 by 41 covers 1271, just over half, and the whole child counts; 31 by 40 covers
  // 1240, and only the text does.
  const percent = CoverCalculate.calculateCoverage(box(children));
  expect(percent.width).toBeCloseTo(width);
  expect(percent.height).toBeCloseTo(height);
});

/**
 * A function declaration, since the table above calls it before this line is reached.
 */
function half(kind: RenderNode['kind'], x: number) {
  return node(kind, [x, 0], [50, 100]);
}
