/*
 * Renders articles in a browser and compares the markup that comes out with what is expected. The
 * first table holds what must not get into the page, and also checks that a shared mock is not
 * called. The second is about line breaks, blank paragraphs and nested tags, and the third follows
 * picture marks to the tiles they lead to.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { render } from 'vitest-browser-react';
import { BaseItem } from '../../feed/base_item';
import { HTMLContentWidget } from './html_content_widget';

/**
 * The plus is written as `%2B`, because a bare one in a query is commonly read as a space.
 */
const picture = (name: string) => `${location.origin}/test?type=image/svg%2Bxml&name=${name}`;
/**
 * Two pictures, so 0 and 1 are the positions that exist and 2 is the first one missing.
 */
const thumbnails = [0, 1].map((name) => ({ url: picture(`${name}`), width: 20, height: 10 }));

const show = async (content: string) => {
  const item = BaseItem.fromJson({ content, thumbnails });
  return (await render(<HTMLContentWidget item={item} />)).container;
};

const ran = vi.fn();
beforeEach(() => {
  // Scripts and inline handlers look names up on the window, so `ran()` in an article would reach
  // the mock there.
  Object.assign(window, { ran });
  ran.mockClear();
});

/** Texts, and tags without the classes that the app itself gives them. */
const read = (container: Element) =>
  container.firstElementChild?.innerHTML.replace(/ class="[^"]*"/g, '');

// Each row has a name, the HTML and what is left of it. In the second row the `<br>` and the
// `<p></p>` are cut out of the text first, which leaves `a<script>ran()</script>b`; the script is
// then removed as an element, and `ab` remains.
test.each([
  ['a script', 'a<script>ran()</script>b', 'ab'],
  ['one that the cleaning makes', 'a<scr<br>ipt>ran()</scr<p></p>ipt>b', 'ab'],
  ['one in a drawing', 'a<svg><script>ran()</script><text>x</text></svg>b', 'ab'],
  ['one in a heading', '<h3>a<script>ran()</script></h3>', '<h3>a</h3>'],
  ['one in a formula', '<math><mi>x</mi><script>ran()</script></math>', 'x'],
  ['tags of formulas by known names', '<math><wbr>a</wbr><hr></math>', 'a<hr>'],
  ['what is there without scripts', 'a<noscript><b>b</b></noscript>', 'a'],
  ['handlers', '<b onclick="ran()" onmouseover="ran()">a</b>', '<b>a</b>'],
  ['a picture that fails', '<img src="x" onerror="ran()">a', 'a'],
  ['a picture of another kind', '<img src="javascript:ran()"><img src="data:,">a', 'a'],
  ['links', '<a href="javascript:ran()">a</a><a href="https://bad.example">b</a>', 'ab'],
  [
    'styles',
    '<style>*{display:none}</style><div style="position:fixed" class="x">a</div>',
    '<div>a</div>',
  ],
  ['frames', '<iframe src="https://bad.example" srcdoc="<script>ran()</script>">x</iframe>a', 'a'],
  ['forms', '<form action="https://bad.example">密码<input><button>x</button></form>', '密码'],
  [
    'what a form takes for its own',
    '<form> <img name="matches" src="http://localhost:1"><p>a</p></form>',
    ' <p>a</p>',
  ],
  ['a form without its text', '<form>a<fieldset id="childNodes">b</fieldset></form>', 'ab'],
  ['the head', '<base href="https://bad.example"><meta http-equiv="refresh" content="0">a', 'a'],
  [
    'players',
    '<video src="https://bad.example" autoplay>x</video><object data="/">x</object>a',
    'a',
  ],
])('an article can not get %s into the page', async (_name, content, shown) => {
  const container = await show(content);
  expect(read(container)).toBe(shown);
  // Handlers and links may act only on a click, so every element gets one. Not every kind of
  // element has the method, hence the optional call.
  for (const element of container.querySelectorAll('*')) (element as HTMLElement).click?.();
  expect(ran).not.toHaveBeenCalled();
});

// Only the exact text `<br>` is cut out before parsing, so `<br/>` survives as a break. A
// paragraph that begins with a comment giving no picture goes as a whole, its text included.
test.each([
  ['a<br>b<br/>c', 'ab<br>c'],
  ['<p></p><p> </p><p><!--note-->a</p><p><!--{img:2}-->b</p>', ''],
  ['<p> <b>a</b> <i>b</i></p>', '<p> <b>a</b> <i>b</i></p>'],
  ['<h3>a <b>b</b><i>c</i></h3>', '<h3>a bc</h3>'],
  ['<table><tr> <td>a</td> </tr></table>', '<table><tbody><tr><td>a</td></tr></tbody></table>'],
  ['<center>a</center><font>b</font>', '<div>a</div>b'],
])('%s reads as %s', async (content, shown) => {
  expect(read(await show(content))).toBe(shown);
});

// The digits are read as a number, so `001` means position 1, and only the first mark in a comment
// counts. A position without a picture shows nothing, and `-1` and `x` don't match as marks at
// all.
test.each([
  ['<!--{img:0}-->a', ['body0']],
  ['<p><!--{img:1}{img:0}--></p>', ['body1']],
  ['<!--see {img:001}-->', ['body1']],
  ['<!--{img:2}--><!--{img:99999999999999999999999}--><!--{img:-1}--><!--{img:x}-->', []],
])('%s shows the pictures %j', async (content, tags) => {
  // The tiles come in document order, so the comparison covers their sequence too.
  const tiles = [...(await show(content)).querySelectorAll<HTMLElement>('[data-hero]')];
  expect(tiles.map(({ dataset }) => dataset.hero)).toEqual(tags);
});
