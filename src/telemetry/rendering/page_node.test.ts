/*
 * Checks the nodes of real elements, whose size, loading and overflow come from the browser. Each
 * test fills the body and wraps it as the root, which is as large as the window. The helpers that
 * walk the tree are then asked what they find.
 */
import { expect, test } from 'vitest';
import { ContentfulValidator } from './contentful_validator';
import { CoverCalculate } from './cover_calculate';
import { PageNode } from './page_node';
import { RenderObjectUtil } from './render_object_util';

const picture =
  'data:image/svg+xml,<svg xmlns="http://www.w3.org/2000/svg" width="10" height="10"/>';

function show(html: string) {
  document.body.innerHTML = html;
  return new PageNode(document.body);
}

test.each([
  ['a text', '<div><p>text</p></div>', true],
  ['no blank text', '<p> </p>', false],
  ['no hidden text', '<p hidden>text</p><style>p {}</style>', false],
  ['no text out of sight', '<div data-offstage><p>text</p></div>', false],
  ['no picture that is missing', '<img src="data:," width="10" height="10" alt="">', false],
])('the page shows %s', (_, html, isValid) => {
  // Hidden text and the text within the style element have no width, which makes them boxes. So is
  // the picture, since `data:,` holds no image and its natural width stays 0.
  expect(ContentfulValidator.isValid(show(html))).toBe(isValid);
});

test('a picture covers its place once it is loaded', async () => {
  const style = `position: absolute; left: 0; width: ${innerWidth / 2}px; height: ${innerHeight}px`;
  const root = show(`<div style="display: contents"><img alt="" style="${style}"></div>`);
  // Without a source the picture is a box that covers nothing.
  expect(CoverCalculate.calculateCoverage(root)).toEqual({ width: 0, height: 0 });
  const image = document.querySelector('img') as HTMLImageElement;
  image.src = picture;
  // The same root can be asked again, because its children are wrapped anew at each reading and
  // keep no old size or state.
  await expect.poll(() => ContentfulValidator.isValid(root)).toBe(true);
  expect(CoverCalculate.calculateCoverage(root)).toEqual({ width: 0.5, height: 1 });
});

test('only what really scrolls counts, along either axis', () => {
  const root = show(`
    <div style="height: 100px; overflow: auto"><p style="height: 50px">short</p></div>
    <div style="height: 100px; overflow: hidden"><p style="height: 500px">cut</p></div>
    <div style="height: 100px; overflow: auto" id="list">
      <p style="height: 500px">long</p>
      <div style="overflow: auto" id="row"><p style="width: 5000px">wide</p></div>
    </div>`);
  document.querySelector('#list')?.scrollTo(0, 20);
  document.querySelector('#row')?.scrollTo(30, 0);
  const found = RenderObjectUtil.getScrollRenderObject(root);
  // The list comes before the row that it holds. The row's `scrollTop` is 0, so its `scrollLeft`
  // of 30 is given. The first box has nothing to scroll, and the second one's overflow is hidden.
  expect(found.map(({ scrollOffset }) => scrollOffset)).toEqual([20, 30]);
});
