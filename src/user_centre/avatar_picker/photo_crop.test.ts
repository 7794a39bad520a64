import { beforeEach, expect, test } from 'vitest';
import { PhotoCrop } from './photo_crop';

const red = [255, 0, 0];
const green = [0, 255, 0];
const blue = [0, 0, 255];
const black = [0, 0, 0];

let crop: PhotoCrop;

beforeEach(() => {
  crop = new PhotoCrop();
  const sheet = document.createElement('div');
  document.body.append(sheet);
  crop.attach(sheet);
  return () => sheet.remove();
});

/** Shows a photo with three stripes, from left to right or from top to bottom. */
async function show(width: number, height: number) {
  const canvas = document.createElement('canvas');
  Object.assign(canvas, { width, height });
  const context = canvas.getContext('2d');
  for (const [index, color] of [red, green, blue].entries()) {
    if (!context) throw new Error('There is no canvas');
    context.fillStyle = `rgb(${color})`;
    if (width > height) context.fillRect((index * width) / 3, 0, width / 3, height);
    else context.fillRect(0, (index * height) / 3, width, height / 3);
  }
  const photo = new Image();
  photo.src = canvas.toDataURL();
  await photo.decode();
  document.querySelector('div:last-child')?.append(photo);
}

/** Moves one finger, or several that go apart by that factor about the middle. */
function drag(x: number, y: number, zoom = 1) {
  crop.hold();
  crop.move({ x, y, zoom, middle: { x: 0, y: 0 }, fingers: zoom === 1 ? 1 : 2 });
  crop.end();
}

/** The colours of the square near its top, in its middle and near its bottom, or from the left. */
async function cut(direction: 'across' | 'down') {
  const bitmap = await createImageBitmap(new Blob([await crop.cut()]));
  const side = Math.ceil(innerWidth * Math.min(devicePixelRatio, 1.5));
  expect([bitmap.width, bitmap.height]).toEqual([side, side]);
  const context = new OffscreenCanvas(side, side).getContext('2d');
  context?.drawImage(bitmap, 0, 0);
  return [0.03, 0.5, 0.97].map((part) => {
    const [x, y] = direction === 'across' ? [part, 0.5] : [0.5, part];
    return [...(context?.getImageData(x * side, y * side, 1, 1).data ?? [])].slice(0, 3);
  });
}

test.each<[what: string, size: [number, number], drags: [number, number, number?][], number[][]]>([
  ['a wide one lies between bars', [900, 300], [], [black, green, black]],
  ['a wide one comes back to the middle', [900, 300], [[90, 200]], [black, green, black]],
  ['an upright one is cut', [300, 600], [], [red, green, blue]],
  ['an upright one moves as far as it reaches', [300, 600], [[0, 900]], [red, red, green]],
  ['a small one grows again', [300, 600], [[0, 0, 0.2]], [red, green, blue]],
  ['a large one is twice as large at most', [300, 600], [[0, 0, 9]], [green, green, green]],
  [
    'one that is dragged off while too large comes back',
    [300, 600],
    [[0, -9000, 9]],
    [blue, blue, blue],
  ],
  [
    'an enlarged one moves',
    [300, 600],
    [
      [0, 0, 2],
      [0, -900],
    ],
    [blue, blue, blue],
  ],
])('of a photo the square shows what is in it: %s', async (_, size, drags, colors) => {
  await show(...size);
  for (const way of drags) drag(...way);
  expect(await cut('down')).toEqual(colors);
});

test('a wide photo fills the square in its width', async () => {
  await show(900, 300);
  expect(await cut('across')).toEqual([red, green, blue]);
  drag(0, 0, 2);
  drag(-900, 0);
  expect(await cut('across')).toEqual([green, blue, blue]);
});
